const COLOUR_COUNT = 4;

/** The value for `data-colour`, from which the stylesheet sets `--feed`. */
export const feedColour = (feedId: number): number => (feedId - 1) % COLOUR_COUNT;
