import { asList, asRecord, asText } from '#base/values.ts'
import type { FxRateRow, RowProblem, SavedRates } from '#core/api/objectRecords.ts'
import { regionByCode } from '#locale/regions.ts'
import type { Organization } from '../accounts.ts'
import { dollarRateOn } from '../company/calendar.ts'
import { type Demo, statePerOwner } from '../demo.ts'
import { parseEditForm } from '../routes/parseEditForm.ts'
import { parseDay, parseNumber } from './objects/values.ts'

const rateKey = ({ moneda, tipo }: FxRateRow) => `${moneda} ${tipo}`

/** The latest rate of each currency and type. No screen shows an earlier one. */
export const latestRatesOf = statePerOwner(({ sample }: Organization, demo) => {
  const fecha = demo.today()
  const official = { moneda: 'USD', tipo: 'oficial', fecha, valor: dollarRateOn(fecha), fuente: 'Banco Nación' }
  return new Map<string, FxRateRow>(sample ? [[rateKey(official), official]] : [])
})

/** Returns the rate, or a text that says why it is not valid. */
function parseRate(sent: Record<string, unknown>, locale: string): FxRateRow | string {
  const moneda = asText(sent.moneda).trim().toUpperCase()
  const [fecha, valor] = [parseDay(sent.fecha), parseNumber(sent.valor, locale)]
  if (!/^[A-Z]{3}$/.test(moneda)) return 'la moneda lleva tres letras, como USD'
  if (!fecha) return 'la fecha no es válida'
  if (!valor || valor < 0) return 'el valor tiene que ser un número mayor que cero'
  return {
    moneda,
    fecha,
    valor,
    tipo: asText(sent.tipo).trim().toLowerCase() || 'oficial',
    fuente: asText(sent.fuente),
  }
}

export default function addExchangeRateRoutes(demo: Demo) {
  demo.api.post('/fx-rates', async (c) => {
    const { organization } = c.var.session
    const rows = asList((await parseEditForm(c)).body.filas)
    const latest = latestRatesOf(organization, demo)
    const errores: RowProblem[] = []
    for (const [index, sent] of rows.entries()) {
      const rate = parseRate(asRecord(sent), regionByCode(organization.country).locale)
      if (typeof rate === 'string') errores.push({ fila: index + 1, mensaje: rate })
      else if (rate.fecha >= (latest.get(rateKey(rate))?.fecha ?? '')) latest.set(rateKey(rate), rate)
    }
    return c.json({ guardadas: rows.length - errores.length, errores } satisfies SavedRates)
  })
}
