import { readFile } from 'node:fs/promises'
import { chromium } from 'playwright'
import { chromiumLaunchOptions } from '../chromium.ts'
import { FONT_FILE } from '../folders.ts'

/** The contents of files by their path from the project's root. */
export type Files = Record<string, string | Uint8Array>
export type Rasterize = (svg: string, size: number) => Promise<Buffer>

export const createSvg = (viewBox: string, content: string, attributes = '') =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${viewBox}"${attributes && ` ${attributes}`}>${content}</svg>\n`

/** Opens a browser that converts a square SVG to a PNG with a transparent background. It has the font Manrope. */
export async function openRasterizer() {
  const browser = await chromium.launch(chromiumLaunchOptions())
  const page = await browser.newPage()
  await page.setContent(`<style>
    @font-face { font-family: Manrope; font-weight: 200 800; src: url(data:font/woff2;base64,${await readFile(FONT_FILE, 'base64')}) }
    body { margin: 0 }
    svg { display: block; width: 100vw; height: 100vh; will-change: transform }
  </style>`)
  await page.evaluate(() => document.fonts.load('800 1em Manrope'))

  const rasterize: Rasterize = async (svg, size) => {
    await page.setViewportSize({ width: size, height: size })
    await page.evaluate((markup) => {
      document.body.innerHTML = markup
    }, svg)
    return page.screenshot({ omitBackground: true })
  }
  return { rasterize, [Symbol.asyncDispose]: () => browser.close() }
}
