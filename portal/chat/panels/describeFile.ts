/*
 * Turns file records into short fact lines and full sentences in the requested language. The
 * summaries join a few facts with dots, while the other functions explain how a file was read and
 * what the agent did with it. They share no state and work only from the record they are given.
 */
import { joinWithDots } from '#base/text.ts'
import { describeToolDone } from '#conversations/tools/describeTool.ts'
import type { PlatformNamer } from '#conversations/tools/phrase.ts'
import type { AttachedFile, GeneratedFile } from '#core/api/fileRecords.ts'
import { formatFileSize, formatNumber } from '#locale/formatNumbers.ts'
import type { Language } from '#locale/language.ts'
import { filesTexts } from '#locale/texts/files.ts'
import { textsIn } from '#locale/translate.ts'
import { rowsText } from '#messages/files/fileView.ts'

const MAX_LISTED_COLUMNS = 8

/**
 * Pages win over rows, and rows appear only if columns were found too. With 4 rows and no columns
 * only the size remains; `filas` is compared with null, so a sheet of 0 rows still states them.
 */
export function summarizeAttachedFile({ size, paginas, filas, columnas }: AttachedFile, language: Language): string {
  const pages = paginas && textsIn(language, filesTexts)('files.pages', { n: formatNumber(paginas) })
  return joinWithDots(
    formatFileSize(size),
    pages || (filas != null && columnas.length > 0 && rowsText(filas, language)),
  )
}

export function summarizeGeneratedFile({ formato, size, hojas }: GeneratedFile, language: Language): string {
  // One sheet is not worth counting, so its rows are shown instead. Without sheets `rows` is
  // undefined and only the format and size remain.
  const sheets = hojas.length > 1 && textsIn(language, filesTexts)('files.sheets', { n: hojas.length })
  const rows = hojas[0]?.filas
  return joinWithDots(formato.toUpperCase(), formatFileSize(size), sheets || (rows && rowsText(rows, language)))
}

export function describeFileReading(file: AttachedFile, language: Language): string[] {
  const t = textsIn(language, filesTexts)
  const { paginas, columnas, filas, clase } = file

  // The first match decides, so a file with both pages and columns is described by its pages.
  // Without columns, a row count of 0 falls through to the general text sentence.
  function howItWasRead() {
    if (paginas) return t(paginas === 1 ? 'files.read_one_page' : 'files.read_pages', { n: formatNumber(paginas) })
    if (columnas.length > 0 && filas != null) {
      const lista = columnas.slice(0, MAX_LISTED_COLUMNS).join(', ') + (columnas.length > MAX_LISTED_COLUMNS ? '…' : '')
      return t('files.read_sheet', { filas: formatNumber(filas), cols: formatNumber(columnas.length), lista })
    }
    if (clase === 'zip' || clase === 'gzip') return t('files.read_zip')
    if (clase === 'audio' || clase === 'video' || clase === 'image') return t(`files.read_${clase}`)
    return filas ? t('files.read_rows', { filas: formatNumber(filas) }) : t('files.read_text')
  }
  return [howItWasRead(), t(file.original ? 'files.kept_original' : 'files.kept_text')]
}

/**
 * Describes what the agent did with the file. Omits repeated sentences, and failures after which the agent did
 * something else with the file.
 */
export function describeFileUses({ usos }: AttachedFile, platformName: PlatformNamer, language: Language) {
  // For fail, ok, fail, ok, fail this keeps the uses at 1, 3 and 4. The last filter compares
  // neighbours in the shortened list, so equal sentences once separated by a dropped failure also
  // merge, while A, B, A stays as three.
  return usos
    .filter(({ ok }, index) => ok || index === usos.length - 1)
    .map(({ herramienta, args, ok, resultado }) => ({
      ok,
      text: describeToolDone(herramienta, args, ok, platformName, language, resultado ?? undefined),
    }))
    .filter(({ text }, index, uses) => text !== uses[index - 1]?.text)
}
