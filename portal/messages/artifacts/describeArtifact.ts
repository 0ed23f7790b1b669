import { joinWithDots } from '#base/text.ts'
import { asList, asNumber, asRecord, asText } from '#base/values.ts'
import { formatFileSize } from '#locale/formatNumbers.ts'
import type { Language } from '#locale/language.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { textsIn } from '#locale/translate.ts'
import { rowsText } from '../files/fileView.ts'
import type { ToolResult } from '../results/toolResult.ts'

type FileFacts = {
  format: string
  size: number
  /** The number of this version, counted from 1. It is 0 if the file has only one version. */
  version: number
}

/**
 * Returns a line such as "XLSX · 48 KB · Ventas (1.500 filas) · v2". The sheets or slides come from the tool result
 * `r`. Pass an empty `r` for other versions of the file.
 */
export function describeArtifact(r: ToolResult, { format, size, version }: FileFacts, language: Language): string {
  const sheets = asList(r.hojas).map(asRecord)
  const slides = asNumber(r.diapositivas) ?? sheets.length
  const contents =
    format === 'pptx'
      ? [slides && textsIn(language, filesTexts)('files.slides', { n: slides })]
      : sheets.map(({ nombre, filas }) => {
          const rows = asNumber(filas)
          return rows === undefined ? asText(nombre) : `${asText(nombre)} (${rowsText(rows, language)})`
        })
  const sizeLabel = size > 0 && formatFileSize(Math.max(size, 1024))
  return joinWithDots(format.toUpperCase(), sizeLabel, ...contents, version && `v${version}`)
}
