import { posix } from 'node:path'
import { strToU8, zipSync } from 'fflate'

const SCHEMAS = 'http://schemas.openxmlformats.org'
export const RELATIONSHIPS = `${SCHEMAS}/officeDocument/2006/relationships`

export const schemaUrl = (language: string) => `${SCHEMAS}/${language}/2006/main`
export const escapeXml = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** A link to another part. In the XML, the links are called `rId1`, `rId2`, … in this order. */
type Link = [relationship: string, part: string]
export type Part = { name: string; type: string; xml: string; links?: Link[] }

function relationshipsXml(links: Link[]): string {
  const entries = links.map(
    ([kind, part], index) => `<Relationship Id="rId${index + 1}" Type="${RELATIONSHIPS}/${kind}" Target="/${part}"/>`,
  )
  return `<Relationships xmlns="${SCHEMAS}/package/2006/relationships">${entries.join('')}</Relationships>`
}

export function zipOfficeFile(main: Part, ...others: Part[]): Uint8Array {
  const parts = [main, ...others]
  const types = parts.map(
    ({ name, type }) =>
      `<Override PartName="/${name}" ContentType="application/vnd.openxmlformats-officedocument.${type}+xml"/>`,
  )
  const files: Record<string, string> = {
    '[Content_Types].xml': `<Types xmlns="${SCHEMAS}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>${types.join('')}</Types>`,
    '_rels/.rels': relationshipsXml([['officeDocument', main.name]]),
  }
  for (const { name, xml, links } of parts) {
    files[name] = xml
    if (links) files[`${posix.dirname(name)}/_rels/${posix.basename(name)}.rels`] = relationshipsXml(links)
  }
  const addXmlDeclaration = (xml: string) => strToU8(`<?xml version="1.0" encoding="UTF-8" standalone="yes"?>${xml}`)
  return zipSync(Object.fromEntries(Object.entries(files).map(([name, xml]) => [name, addXmlDeclaration(xml)])))
}
