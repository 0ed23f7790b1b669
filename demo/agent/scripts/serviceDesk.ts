import { serviceDeskOf } from '../../areas/serviceDesk/seed.ts'
import { churnAlerts } from '../../areas/serviceDesk/views.ts'
import { formatMarkdownTable, formatMoney, pluralize } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, think } from '../script.ts'

function* answerChurnRisk({ demo, session }: ScriptContext): Steps {
  const alerts = churnAlerts(serviceDeskOf(session.organization, demo), demo)
  yield think('Miro qué abonos activos tienen tickets abiertos o una promoción por terminar.')
  yield say(
    alerts.length > 0
      ? `Hay **${pluralize(alerts.length, 'abono')}** en riesgo de baja.`
      : 'No hay abonos en riesgo de baja.',
    formatMarkdownTable(
      ['Cliente', 'Por qué', 'Abono mensual'],
      alerts.map((alert) => [
        alert.clienteNombre,
        alert.factores.join(', '),
        formatMoney(alert.precioVigenteCentavos, alert.moneda),
      ]),
      2,
    ),
    'Los tickets se resuelven en la [mesa de ayuda](/servicios-crm).',
  )
}

export default [
  {
    needs: 'ver_facturacion',
    when: /riesgo de baja|\bchurn\b/,
    example: '¿Qué abonos están en riesgo de baja?',
    steps: answerChurnRisk,
  },
] satisfies Script[]
