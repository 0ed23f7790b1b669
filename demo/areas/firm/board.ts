import type { FirmBoard, FirmClient } from '#workspaces/month-end/firm/records.ts'
import type { Session } from '../../accounts.ts'
import { sumOf } from '../../company/sums.ts'
import type { Demo } from '../../demo.ts'
import { scopeOf } from '../../routes/scopeOf.ts'
import { monthEndStatusOf, toFinding, worstLevel } from '../monthEnd/summary.ts'
import { accountantView, clientView, externalAccountantsOf, organizationsOf } from './access.ts'

const MAX_FINDINGS = 3

/** Lists the clients, with the one that is furthest behind first. */
export function firmBoard(demo: Demo, session: Session): FirmBoard {
  const closes = organizationsOf(session.user, demo).map((organization) => ({
    organization,
    ...monthEndStatusOf(scopeOf(demo, { ...session, organization, company: null })),
  }))
  const clientes = closes.map(
    ({ organization, open, summary: { alertas, atenciones, porcentaje_cierre, areas } }): FirmClient => ({
      ...clientView(organization, session),
      semaforo: worstLevel(open),
      alertas,
      atenciones,
      porcentaje_cierre,
      areas: areas.map(({ id, titulo, resumen, estado }) => ({ id, titulo, resumen, estado })),
      hallazgos: open.slice(0, MAX_FINDINGS).map(toFinding),
    }),
  )
  const atLevel = (level: string) => clientes.filter(({ semaforo }) => semaforo === level).length
  return {
    resumen: {
      total: clientes.length,
      al_dia: atLevel('ok'),
      con_alertas: atLevel('alerta'),
      decisiones_pendientes: sumOf(closes, ({ open }) => open.filter(({ estado }) => estado === 'pendiente').length),
      promedio_cierre: Math.round(sumOf(clientes, (cliente) => cliente.porcentaje_cierre) / clientes.length),
    },
    clientes: clientes.sort((a, b) => b.alertas - a.alertas || b.atenciones - a.atenciones),
    contadores: externalAccountantsOf(demo, session).map(accountantView),
  }
}
