import { PDFDocument, rgb } from 'pdf-lib'

/** Creates an A4 document. Odd pages have a blue band at the top, and even pages a red one. */
export async function createSamplePdf(pages: number): Promise<Blob> {
  const pdf = await PDFDocument.create()
  for (let number = 1; number <= pages; number += 1) {
    const page = pdf.addPage([595, 842])
    page.drawRectangle({ x: 0, y: 822, width: 595, height: 20, color: number % 2 ? rgb(0, 0, 1) : rgb(1, 0, 0) })
    page.drawText('Factura A 00007-00000861', { x: 48, y: 760, size: 20 })
    page.drawText(`Corralón Belgrano · hoja ${number} de ${pages}`, { x: 48, y: 736, size: 11 })
  }
  return new Blob([new Uint8Array(await pdf.save())], { type: 'application/pdf' })
}
