/*
 * Builds the logo as SVG text and derives the favicon, the phone icon and the packaging icons from
 * it. One template gives a round and a square variant, which differ only in their background. All
 * pictures are rasterized one after another, since the rasterizer has one page.
 */
import { createSvg, type Files, type Rasterize } from './rasterizer.ts'

const GRADIENT =
  '<linearGradient id="fill" x2="1" y2="1"><stop stop-color="#6247e0"/><stop offset=".55" stop-color="#2a187c"/><stop offset="1" stop-color="#1d1058"/></linearGradient>'
const LETTER =
  '<path d="M15.5 11.5h10a5.7 5.7 0 0 1 0 11.4h-10z" fill="#fff"/><path d="M15.5 25H27a5.8 5.8 0 0 1 0 11.6H15.5z" fill="#fff" opacity=".68"/>'

/**
 * `background` is a tag name with its attributes but without brackets, because the template adds
 * the fill and closes the tag.
 */
const createLogo = (background: string) =>
  createSvg('0 0 48 48', `${GRADIENT}<${background} fill="url(#fill)"/>${LETTER}`)
const ROUND = createLogo('circle cx="24" cy="24" r="24"')
// For phones. They round the corners themselves, and would show transparent corners as black.
const SQUARE = createLogo('rect width="48" height="48"')

const ICO_HEADER_BYTES = 6
const ICO_ENTRY_BYTES = 16

/** Creates a Windows icon file: a directory, followed by one PNG for each size. */
async function createIconFile(rasterize: Rasterize, sizes: number[]): Promise<Buffer> {
  // The pictures start right after the directory: with three sizes, the first offset is 6 + 16 × 3
  // = 54. `Buffer.alloc` fills with zeros, so the bytes not written below stay 0.
  const directory = Buffer.alloc(ICO_HEADER_BYTES + ICO_ENTRY_BYTES * sizes.length)
  directory.writeUInt16LE(1, 2) // type: icon
  directory.writeUInt16LE(sizes.length, 4)
  const pictures: Buffer[] = []
  let offset = directory.length
  for (const [index, size] of sizes.entries()) {
    const picture = await rasterize(ROUND, size)
    // `subarray` shares memory with `directory`, so writing to the entry fills the directory
    // itself.
    const entry = directory.subarray(ICO_HEADER_BYTES + ICO_ENTRY_BYTES * index)
    entry.fill(size % 256, 0, 2) // width and height, where 0 means 256
    entry.writeUInt16LE(1, 4) // planes
    entry.writeUInt16LE(32, 6) // bits per pixel
    entry.writeUInt32LE(picture.length, 8)
    entry.writeUInt32LE(offset, 12)
    pictures.push(picture)
    // The next picture starts where this one ends. The order of `pictures` must therefore match
    // the order of the entries.
    offset += picture.length
  }
  return Buffer.concat([directory, ...pictures])
}

export async function drawLogo(rasterize: Rasterize): Promise<Files> {
  const files: Files = {
    'portal/public/brivok-logo.svg': ROUND,
    'portal/public/favicon.ico': await createIconFile(rasterize, [16, 32, 48]),
    'portal/public/apple-touch-icon.png': await rasterize(SQUARE, 180),
    'packaging/icon.ico': await createIconFile(rasterize, [16, 20, 24, 32, 40, 48, 64, 256]),
    'packaging/icon.png': await rasterize(ROUND, 512),
  }
  for (const size of [30, 60, 90, 180])
    files[`portal/public/brivok-logo-small-${size}.png`] = await rasterize(ROUND, size)
  return files
}
