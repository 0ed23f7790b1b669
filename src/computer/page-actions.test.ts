import type { NativeImage } from 'electron'
import { expect, test } from 'vitest'
import { takeScreenshot } from './page-actions.ts'

const picture = (bytes: number) =>
  ({ isEmpty: () => bytes === 0, resize: () => ({ toPNG: () => Buffer.alloc(bytes) }) }) as unknown as NativeImage

/** Each attempt returns a picture of the next size; null makes it fail. */
function screenshotOf(...sizes: Array<number | null>) {
  async function capturePage() {
    const bytes = sizes.shift()
    if (typeof bytes !== 'number') throw new Error('Not drawn yet.')
    return picture(bytes)
  }
  return takeScreenshot({ capturePage }, new AbortController().signal)
}

test('a screenshot is tried four times, and is never larger than 2 MiB', () =>
  Promise.all([
    expect(screenshotOf(0, null, 0, 3)).resolves.toEqual({ png: 'AAAA' }),
    expect(screenshotOf(0, 0, 0, 0, 3)).rejects.toThrow('El navegador todavía no pudo dibujar la página.'),
    expect(screenshotOf(2 * 2 ** 20 + 1)).rejects.toThrow('La captura es demasiado grande.'),
  ]))
