import { asText } from '#base/values.ts'
import type { CaeaCode } from '#core/api/invoicing/issuerRecords.ts'
import { addDays, monthRange } from '#locale/calendar.ts'
import { formatDate } from '#locale/formatDates.ts'
import { createRandomGenerator } from '../../../company/random.ts'
import { type Demo, rejectRequest } from '../../../demo.ts'
import { parseBody, requireMonth } from '../../../routes/requestValues.ts'
import { invoicingContext } from '../invoicingContext.ts'
import { arcaAccessOf } from '../issuers/access.ts'
import { issuerView } from '../views.ts'

const DAYS_AHEAD = 5
const DAYS_TO_REPORT = 8

export default function addCaeaRoutes(demo: Demo) {
  demo.api.get('/invoicing/issuers/:id/caea', (c) =>
    c.json(arcaAccessOf(invoicingContext(demo, c).issuer(c.req.param('id')), demo).codes),
  )

  demo.api.post('/invoicing/issuers/:id/caea', async (c) => {
    const issuer = invoicingContext(demo, c, 'emitir_facturas').issuer(c.req.param('id'))
    const sent = await parseBody(c)
    const [period, fortOrder] = [asText(sent.period), sent.order === 2 ? 2 : 1] as const
    const month = `${period.slice(0, 4)}-${period.slice(4)}`
    requireMonth(month, 'Escribí el período con el año y el mes, como 202606.')
    if (!issuerView(issuer).connected) rejectRequest(409, 'Comprobá primero la conexión con ARCA.')
    const { codes } = arcaAccessOf(issuer, demo)
    const existing = codes.find((code) => code.period === period && code.fortOrder === fortOrder)
    if (existing) return c.json(existing)

    const [first, last] = fortOrder === 1 ? [`${month}-01`, `${month}-15`] : [`${month}-16`, monthRange(month).hasta]
    if (last < demo.today() || addDays(first, -DAYS_AHEAD) > demo.today()) {
      rejectRequest(409, 'ARCA otorga un CAEA durante su quincena, o hasta cinco días antes.')
    }
    const serial = createRandomGenerator(`${issuer.id} ${first}`).between(10_000_000, 99_999_999)
    const infoDue = formatDate(addDays(last, DAYS_TO_REPORT))
    const code: CaeaCode = { caea: `3${period.slice(2)}${fortOrder}${serial}`, period, fortOrder, infoDue }
    codes.unshift(code)
    return c.json(code)
  })
}
