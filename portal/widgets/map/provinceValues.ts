/*
 * Resolves free-text place names to provinces, sums points for each province and turns a sum into
 * a fill. `maxMagnitude` from the summing step is the scale that `provinceFillProps` expects.
 */
import { searchWords } from '#base/text.ts'
import type { Amount, WidgetPoint } from '#core/api/widgetRecords.ts'
import { magnitude } from '../valueFormats.ts'
import { ARGENTINA_PROVINCES } from './provinceOutlines.ts'

export type Province = (typeof ARGENTINA_PROVINCES)[number]
type ProvinceRow = { province: Province; valor: Amount; cantidad: number }

const TOP_LENGTH = 5

/** Other names of provinces, by code. "Buenos Aires" is not here: it always means the province, never the city. */
const PROVINCE_ALIASES: Record<string, string[]> = {
  ARC: ['caba', 'capital', 'capital federal', 'ciudad autonoma de buenos aires', 'ciudad buenos aires'],
  ARB: ['provincia de buenos aires', 'pba', 'bs as', 'bsas'],
  ARV: ['tierra del fuego antartida e islas del atlantico sur'],
}

/**
 * Only the official names pass through `searchWords` here, so aliases must already be written in
 * its normalized form, as in 'bs as' for 'Bs. As.'.
 */
const BY_NAME = new Map(
  ARGENTINA_PROVINCES.flatMap((province) =>
    [searchWords(province.name), ...(PROVINCE_ALIASES[province.code] ?? [])].map((name) => [name, province] as const),
  ),
)

export const provinceForKey = (key: unknown) => BY_NAME.get(searchWords(key))

/** Sums the points by province. Points without a known province are in `unmatched`, and do not affect the scale. */
export function sumPointsByProvince(points: WidgetPoint[]) {
  const rows = new Map<Province, ProvinceRow>()
  const unmatched: WidgetPoint[] = []
  for (const point of points) {
    const province = provinceForKey(point.clave)
    if (!province) {
      unmatched.push(point)
      continue
    }
    const { valor, cantidad } = rows.get(province) ?? { valor: null, cantidad: 0 }
    // Null means "no amount", so it never turns into 0: null and null stay null, while 70 and null
    // give 70.
    const sum = point.valor == null ? valor : (valor ?? 0) + point.valor
    rows.set(province, { province, valor: sum, cantidad: cantidad + (point.cantidad ?? 0) })
  }
  // Ranking by size puts -200 before 150. The first entry therefore also sets the scale, which is
  // 0 if no province has an amount.
  const ranked = [...rows.values()].filter(({ valor }) => valor !== null).sort((a, b) => magnitude(b) - magnitude(a))
  return { rows, unmatched, top: ranked.slice(0, TOP_LENGTH), maxMagnitude: ranked[0] ? magnitude(ranked[0]) : 0 }
}

export function provinceFillProps(value: Amount, maxMagnitude: number) {
  if (value === null) return { fill: 'var(--color-soft)', fillOpacity: 0.55 }
  // The `&&` yields 0 for a zero scale and avoids 0 / 0. With 50 on a scale of 200, the intensity
  // is 0.25 and the opacity 0.36.
  const intensity = maxMagnitude && Math.abs(value) / maxMagnitude
  return { fill: value < 0 ? 'var(--color-bad)' : 'var(--color-accent)', fillOpacity: 0.16 + 0.8 * intensity }
}
