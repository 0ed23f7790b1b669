import qrcode from 'qrcode-generator'

/** Returns a QR code of the text as a `data:` URL, to be scanned with a phone. */
export function qrCodeDataUrl(text: string) {
  const code = qrcode(0, 'M')
  code.addData(text)
  code.make()
  const picture = code.createSvgTag({ cellSize: 4, margin: 16 }).replace('<svg', '<svg shape-rendering="crispEdges"')
  return `data:image/svg+xml;base64,${Buffer.from(picture).toString('base64')}`
}
