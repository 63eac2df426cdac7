import { readFileSync } from 'node:fs';
import { inflateSync } from 'node:zlib';

/** The predictors of PNG's five filter types: None, Sub, Up, Average and Paeth. */
const predict = [
  () => 0,
  (left: number) => left,
  (_: number, above: number) => above,
  (left: number, above: number) => (left + above) >> 1,
  (left: number, above: number, corner: number) => {
    const guess = left + above - corner;
    const [a, b, c] = [left, above, corner].map((value) => Math.abs(guess - value));
    if (a <= b && a <= c) return left;
    return b <= c ? above : corner;
  },
];

const known = new Map<string, Uint32Array>();

/** Reads a non-interlaced 8-bit RGBA PNG file into the format of X11's _NET_WM_ICON property. Results are cached. */
export function readPicture(path: string): Uint32Array {
  const picture = known.get(path) ?? decode(path);
  known.set(path, picture);
  return picture;
}

function decode(path: string): Uint32Array {
  const file = readFileSync(path);
  const [width, height] = [file.readUInt32BE(16), file.readUInt32BE(20)];
  if (file[24] !== 8 || file[25] !== 6 || file[28] !== 0) throw new Error(`${path} is no picture with opacity.`);
  const data: Buffer[] = [];
  for (let at = 8; at < file.length; at += 12 + file.readUInt32BE(at)) {
    if (file.toString('latin1', at + 4, at + 8) === 'IDAT')
      data.push(file.subarray(at + 8, at + 8 + file.readUInt32BE(at)));
  }
  // Each scanline begins with a byte for its filter type.
  const lines = inflateSync(Buffer.concat(data));
  const line = 4 * width;
  const pixels = Buffer.alloc(line * height);
  for (let y = 0; y < height; y++) {
    const guess = predict[lines[y * (line + 1)]];
    for (let x = 0; x < line; x++) {
      const at = y * line + x;
      const [left, above] = [x < 4 ? 0 : pixels[at - 4], y === 0 ? 0 : pixels[at - line]];
      const corner = x < 4 || y === 0 ? 0 : pixels[at - line - 4];
      pixels[at] = lines[y * (line + 1) + 1 + x] + guess(left, above, corner);
    }
  }
  // The width, the height, and then one 32-bit ARGB value per pixel.
  const picture = Uint32Array.of(width, height, ...Array(width * height).fill(0));
  for (let pixel = 0; pixel < width * height; pixel++) {
    const rgba = pixels.readUInt32BE(4 * pixel);
    picture[pixel + 2] = (rgba >>> 8) | (rgba << 24);
  }
  return picture;
}
