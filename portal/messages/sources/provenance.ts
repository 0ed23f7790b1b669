import { asList, asNumber, asRecord, asText } from '#base/values.ts'
import type { MessagePart } from '#conversations/messageTypes.ts'
import { directResultsOf, firstItemPerKey, parseShortText } from './directResults.ts'

const KINDS = ['registros', 'tabla', 'impuestos'] as const
const AMOUNT_KINDS = ['bruto', 'neto'] as const
const LIMITS = { entries: 6, platforms: 6, samples: 5 }

const parseDay = (value: unknown) => /^\d{4}-\d\d-\d\d$/.exec(asText(value))?.[0]

function parseWholeNumber(value: unknown, accepts: (number: number) => boolean) {
  const number = asNumber(value)
  return number !== undefined && accepts(number) ? Math.floor(number) : undefined
}

function parseSample(value: unknown) {
  const row = asRecord(value)
  return {
    fecha: parseDay(row.fecha),
    comercio: parseShortText(row.comercio, 80),
    importe: asNumber(row.importe),
    moneda: parseShortText(row.moneda, 8),
    detalle: AMOUNT_KINDS.find((kind) => kind === row.detalle),
  }
}

function parseProvenance(value: unknown) {
  const record = asRecord(value)
  const tipo = KINDS.find((kind) => kind === record.tipo)
  const names = asList(record.plataformas).flatMap((name) => parseShortText(name, 80) ?? [])
  const plataformas = firstItemPerKey(names, String, LIMITS.platforms)
  if (!tipo || !plataformas.length) return undefined
  return {
    tipo,
    plataformas,
    plataformas_total: parseWholeNumber(record.plataformas_total, (total) => total > plataformas.length),
    entidad: parseShortText(record.entidad, 80),
    desde: parseDay(record.desde),
    hasta: parseDay(record.hasta),
    registros: parseWholeNumber(record.registros, (count) => count >= 0),
    actualizado: parseWholeNumber(record.actualizado, (instant) => instant > 0),
    parcial: record.parcial === true,
    muestra: asList(record.muestra)
      .map(parseSample)
      .filter((row) => Object.values(row).some((field) => field !== undefined))
      .slice(0, LIMITS.samples),
  }
}

export type ProvenanceSample = ReturnType<typeof parseSample>
export type Provenance = NonNullable<ReturnType<typeof parseProvenance>>

const provenanceKey = ({ tipo, plataformas, entidad, desde, hasta }: Provenance) =>
  [tipo, plataformas.join('|'), entidad, desde, hasta].join('::')

export function collectProvenance(parts: MessagePart[]): Provenance[] {
  const entries = directResultsOf(parts).flatMap(({ procedencia }) => parseProvenance(procedencia) ?? [])
  return firstItemPerKey(entries, provenanceKey, LIMITS.entries)
}
