/*
 * Words a connection test as an opening with the platform's name plus a detail: a shortened error
 * when the test failed, or the records and files it brought when it worked.
 */
import { asList, asNumber, asRecord, asText } from '#base/values.ts'
import type { Language } from '#locale/language.ts'
import { textsIn } from '#locale/translate.ts'
import { genericPhrase } from '../genericPhrases.ts'
import { type PlatformNamer, platformNameOf, pluralSuffix, type ToolArguments } from '../phrase.ts'

const MAX_ERROR_LENGTH = 90

function describeFailure(error: string, language: Language): string {
  const { pick } = textsIn(language)
  // Tested on the whole error, before the cut to its first line below.
  if (/código de la imagen|lector de imágenes/i.test(error)) {
    return pick(
      'no se pudo leer el código de la imagen',
      "the image code couldn't be read",
      'não foi possível ler o código da imagem',
    )
  }
  // `Error: timeout` followed by more lines becomes `timeout`. If nothing is left, the sentence
  // has no parentheses.
  const [firstLine = ''] = error.split('\n')
  const reason = firstLine
    .replace(/^Error:\s*/, '')
    .trim()
    .slice(0, MAX_ERROR_LENGTH)
  return pick('no anduvo', "it didn't work", 'não funcionou') + (reason && ` (${reason})`)
}

function hasData(sample: unknown): boolean {
  const { bruto, neto, lineas } = asRecord(sample)
  // An amount of 0 counts as data, since only null and undefined are ruled out; `lineas` has to be
  // above 0.
  return bruto != null || neto != null || (asNumber(lineas) ?? 0) > 0
}

function describeReceivedData({ aviso, registros, archivos }: Record<string, unknown>, language: Language): string {
  const { pick } = textsIn(language)
  const noData = pick('todavía sin datos', 'still no data', 'ainda sem dados')
  if (aviso) return noData

  const kinds = Object.values(asRecord(registros)).map(asRecord)
  const records = kinds.reduce((sum, { cantidad }) => sum + (asNumber(cantidad) ?? 0), 0)
  const files = asList(archivos).length
  if (!records && !files) {
    return pick('no trajo registros en el período', 'no records in that period', 'não trouxe registros no período')
  }
  // Records alone are not enough: if no sample has data, three records still read as "still no
  // data". A file skips this check.
  if (!files && !kinds.some(({ ejemplo }) => asList(ejemplo).some(hasData))) return noData

  const s = pluralSuffix(records)
  const items = [
    records && `${records} ${pick(`registro${s} con datos`, `record${s} with data`, `registro${s} com dados`)}`,
    files && `${files} ${pick('archivo', 'file', 'arquivo')}${pluralSuffix(files)}`,
  ]
  return `${pick('trajo', 'brought', 'trouxe')} ${items.filter(Boolean).join(` ${genericPhrase('y', language)} `)}`
}

/**
 * Describes a connection test. A successful call only means that the test could run: the result says whether the
 * connection works.
 */
export function describeScraperTest(
  args: ToolArguments,
  result: unknown,
  platformName: PlatformNamer,
  language: Language,
): string {
  const tested = textsIn(language).pick('Probé la conexión con', 'We tested the connection to', 'Testei a conexão com')
  const opening = `${tested} ${platformNameOf(args, platformName, language)}`
  const test = asRecord(result)
  // Both comparisons are strict, so a result without a boolean `ok` gives the opening alone and
  // claims neither success nor failure.
  if (test.ok === false) return `${opening}: ${describeFailure(asText(test.error), language)}`
  return test.ok === true ? `${opening}: ${describeReceivedData(test, language)}` : opening
}
