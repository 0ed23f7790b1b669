import { asList, asNumber, asRecord, asText } from '#base/values.ts'
import type { MessagePart } from '#conversations/messageTypes.ts'
import { cutText, firstDistinct, ownResults } from './resultReading.ts'

const KINDS = ['registros', 'tabla', 'impuestos'] as const
const AMOUNT_KINDS = ['bruto', 'neto'] as const
const LIMITS = { entries: 6, platforms: 6, samples: 5 }

const day = (value: unknown) => /^\d{4}-\d\d-\d\d$/.exec(asText(value))?.[0]

function wholeNumber(value: unknown, accepts: (number: number) => boolean) {
  const number = asNumber(value)
  return number !== undefined && accepts(number) ? Math.floor(number) : undefined
}

function readSample(value: unknown) {
  const row = asRecord(value)
  return {
    fecha: day(row.fecha),
    comercio: cutText(row.comercio, 80),
    importe: asNumber(row.importe),
    moneda: cutText(row.moneda, 8),
    detalle: AMOUNT_KINDS.find((kind) => kind === row.detalle),
  }
}

function readProvenance(value: unknown) {
  const given = asRecord(value)
  const tipo = KINDS.find((kind) => kind === given.tipo)
  const names = asList(given.plataformas).flatMap((name) => cutText(name, 80) ?? [])
  const plataformas = firstDistinct(names, String, LIMITS.platforms)
  if (!tipo || !plataformas.length) return undefined
  return {
    tipo,
    plataformas,
    plataformas_total: wholeNumber(given.plataformas_total, (total) => total > plataformas.length),
    entidad: cutText(given.entidad, 80),
    desde: day(given.desde),
    hasta: day(given.hasta),
    registros: wholeNumber(given.registros, (count) => count >= 0),
    actualizado: wholeNumber(given.actualizado, (instant) => instant > 0),
    parcial: given.parcial === true,
    muestra: asList(given.muestra)
      .map(readSample)
      .filter((row) => Object.values(row).some((field) => field !== undefined))
      .slice(0, LIMITS.samples),
  }
}

export type ProvenanceSample = ReturnType<typeof readSample>
export type Provenance = NonNullable<ReturnType<typeof readProvenance>>

const keyOf = ({ tipo, plataformas, entidad, desde, hasta }: Provenance) =>
  [tipo, plataformas.join('|'), entidad, desde, hasta].join('::')

export function provenanceOf(parts: MessagePart[]): Provenance[] {
  const entries = ownResults(parts).flatMap(({ procedencia }) => readProvenance(procedencia) ?? [])
  return firstDistinct(entries, keyOf, LIMITS.entries)
}
