import { escapeXml, schemaUrl, zipOfficeFile } from './officePackage.ts'

const paragraphXml = (text: string, lettering: string) =>
  `<w:p><w:pPr><w:spacing w:after="200"/></w:pPr><w:r><w:rPr><w:rFonts w:ascii="Calibri" w:hAnsi="Calibri"/>${lettering}</w:rPr><w:t>${escapeXml(text)}</w:t></w:r></w:p>`

export function writeLetter(title: string, paragraphs: string[]): Uint8Array {
  const body =
    paragraphXml(title, '<w:b/><w:sz w:val="32"/>') +
    paragraphs.map((text) => paragraphXml(text, '<w:sz w:val="22"/>')).join('')
  return zipOfficeFile({
    name: 'word/document.xml',
    type: 'wordprocessingml.document.main',
    xml: `<w:document xmlns:w="${schemaUrl('wordprocessingml')}"><w:body>${body}</w:body></w:document>`,
  })
}
