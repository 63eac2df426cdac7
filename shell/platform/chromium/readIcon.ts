import { readFileSync } from 'node:fs';
import { inflateSync } from 'node:zlib';

/** The predictors of PNG's five filter types: None, Sub, Up, Average and Paeth. */
const predictors = [
  () => 0,
  (left: number) => left,
  (_: number, above: number) => above,
  (left: number, above: number) => (left + above) >> 1,
  (left: number, above: number, aboveLeft: number) => {
    const prediction = left + above - aboveLeft;
    const [a, b, c] = [left, above, aboveLeft].map((value) => Math.abs(prediction - value));
    if (a <= b && a <= c) return left;
    return b <= c ? above : aboveLeft;
  },
];

const cache = new Map<string, Uint32Array>();

/** Reads a non-interlaced 8-bit RGBA PNG file into the format of X11's _NET_WM_ICON property. Results are cached. */
export function readIcon(path: string): Uint32Array {
  const icon = cache.get(path) ?? decode(path);
  cache.set(path, icon);
  return icon;
}

function decode(path: string): Uint32Array {
  const file = readFileSync(path);
  const [width, height] = [file.readUInt32BE(16), file.readUInt32BE(20)];
  if (file[24] !== 8 || file[25] !== 6 || file[28] !== 0) throw new Error(`${path} is no picture with opacity.`);
  const data: Buffer[] = [];
  for (let offset = 8; offset < file.length; offset += 12 + file.readUInt32BE(offset)) {
    if (file.toString('latin1', offset + 4, offset + 8) === 'IDAT')
      data.push(file.subarray(offset + 8, offset + 8 + file.readUInt32BE(offset)));
  }
  // Each scanline begins with a byte for its filter type.
  const scanlines = inflateSync(Buffer.concat(data));
  const rowBytes = 4 * width;
  const pixels = Buffer.alloc(rowBytes * height);
  for (let y = 0; y < height; y++) {
    const predict = predictors[scanlines[y * (rowBytes + 1)]];
    for (let x = 0; x < rowBytes; x++) {
      const offset = y * rowBytes + x;
      const [left, above] = [x < 4 ? 0 : pixels[offset - 4], y === 0 ? 0 : pixels[offset - rowBytes]];
      const aboveLeft = x < 4 || y === 0 ? 0 : pixels[offset - rowBytes - 4];
      pixels[offset] = scanlines[y * (rowBytes + 1) + 1 + x] + predict(left, above, aboveLeft);
    }
  }
  // The width, the height, and then one 32-bit ARGB value per pixel.
  const icon = Uint32Array.of(width, height, ...Array(width * height).fill(0));
  for (let pixel = 0; pixel < width * height; pixel++) {
    const rgba = pixels.readUInt32BE(4 * pixel);
    icon[pixel + 2] = (rgba >>> 8) | (rgba << 24);
  }
  return icon;
}
