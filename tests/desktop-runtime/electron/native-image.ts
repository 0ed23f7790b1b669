import { existsSync, readFileSync } from 'node:fs'
import { PNG } from 'pngjs'
import type { ElectronApi } from '../machine.ts'

const NOTHING = { width: 0, height: 0, data: Buffer.alloc(0) }

/** Converts pixels between Electron's bitmaps, which start with blue, and PNG, which starts with red. */
function swapRedAndBlue(pixels: Buffer) {
  const swapped = Buffer.from(pixels)
  for (let at = 0; at < pixels.length; at += 4) {
    swapped[at] = pixels.readUInt8(at + 2)
    swapped[at + 2] = pixels.readUInt8(at)
  }
  return swapped
}

export class NativeImage implements ElectronApi<Electron.NativeImage, 'resize'> {
  readonly #image: { width: number; height: number; data: Buffer }

  constructor(image: { width: number; height: number; data: Buffer } = NOTHING) {
    this.#image = image
  }

  isEmpty = () => this.#image.data.length === 0
  getSize = () => ({ width: this.#image.width, height: this.#image.height })
  toBitmap = () => swapRedAndBlue(this.#image.data)
  toPNG = () => PNG.sync.write(Object.assign(new PNG(), this.#image))

  resize(options: Electron.ResizeOptions) {
    const source = this.#image
    const width = options.width ?? source.width
    const height = options.height ?? Math.round((source.height * width) / source.width)
    const data = Buffer.alloc(width * height * 4)
    for (let y = 0; y < height; y++) {
      const row = Math.floor((y * source.height) / height) * source.width
      for (let x = 0; x < width; x++) {
        const pixel = source.data.readUInt32LE((row + Math.floor((x * source.width) / width)) * 4)
        data.writeUInt32LE(pixel, (y * width + x) * 4)
      }
    }
    return new NativeImage({ width, height, data })
  }
}

export const nativeImage = {
  createEmpty: () => new NativeImage(),
  createFromBuffer: (png: Buffer) => new NativeImage(PNG.sync.read(png)),
  createFromPath: (path: string) => new NativeImage(existsSync(path) ? PNG.sync.read(readFileSync(path)) : NOTHING),
  createFromBitmap(bitmap: Buffer, { width, height }: Electron.CreateFromBitmapOptions) {
    if (bitmap.length !== width * height * 4) throw new Error('invalid buffer size')
    return new NativeImage({ width, height, data: swapRedAndBlue(bitmap) })
  },
} satisfies Partial<Record<keyof typeof Electron.nativeImage, unknown>>
