import { safeImageSource } from '#core/safeUrls.ts'

/**
 * Returns the URL of a picture in an answer, or undefined if it is not allowed. A short SVG can consist of billions of
 * shapes, which would crash the page. When the user copies or prints it, it can also show another bank account than on
 * the screen.
 */
export const pictureSource = (url: unknown) =>
  /^data:image\/svg/i.test(String(url)) ? undefined : safeImageSource(url)
