import { version } from '../package.json';

/** The package version, as in "8.0.10". */
export const packageVersion = version;

/** The build number: the package version without its dots. */
export const versionRecord = { version: version.replaceAll('.', '') };
