import type { Permission } from '#core/api/sessionRecords.ts'
import { type Demo, type DemoContext, rejectRequest } from '../demo.ts'
import { parseEditForm } from '../routes/parseEditForm.ts'
import { parseBody } from '../routes/requestValues.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'
import { bookAdjustment } from './periodClose/adjust.ts'
import { contractsOf, parseContract } from './periodClose/contracts.ts'
import { controlCenterView } from './periodClose/exceptions.ts'
import { feeAuditView } from './periodClose/feeAudit.ts'
import {
  carryOverOpenItems,
  certifyPeriod,
  classifyException,
  prepareClose,
  reopenPeriod,
  type Step,
} from './periodClose/steps.ts'
import { requireNotCertified } from './reconciliation/close.ts'
import { openRun } from './reconciliation/openRun.ts'
import { findRun, runsOf } from './reconciliation/runs.ts'

const CONTROL = '/reconcile/control'

const STEPS: Array<[path: string, Permission, Step]> = [
  ['excepcion', 'editar_datos', classifyException],
  ['ajuste-asiento', 'editar_datos', bookAdjustment],
  ['roll-forward', 'editar_datos', carryOverOpenItems],
  ['certificar/preparar', 'editar_datos', prepareClose],
  ['certificar/aprobar', 'aprobar_datos', certifyPeriod],
  ['certificar/reabrir', 'aprobar_datos', reopenPeriod],
]

export default function addPeriodCloseRoutes(demo: Demo) {
  const scopeFor = (c: DemoContext) =>
    scopeOf(demo, requirePermission(c.var.session, 'ver_conciliacion'), c.req.query())
  const contractsFor = (c: DemoContext) =>
    contractsOf(requirePermission(scopeFor(c).session, 'editar_datos').organization, demo)

  function runFor(c: DemoContext, id: unknown) {
    const scope = scopeFor(c)
    return openRun(scope, findRun(runsOf(scope), id))
  }

  demo.api.get(`${CONTROL}/centro`, (c) => c.json(controlCenterView(runFor(c, c.req.query('corrida')))))

  for (const [path, permission, step] of STEPS) {
    demo.api.post(`${CONTROL}/${path}`, async (c) => {
      const { user } = requirePermission(c.var.session, permission)
      const body = await parseBody(c)
      const open = runFor(c, body.corridaId ?? body.corridaDestinoId)
      const { close } = open.ledger
      if (step !== reopenPeriod) requireNotCertified(close)
      const { accion, motivo, ...answer } = step(open, body)
      const createdAt = demo.timestamp()
      close.trail.push({ id: `paso-${close.trail.length + 1}`, accion, motivo, actor: user.name, createdAt })
      return c.json({ ok: true, ...answer })
    })
  }

  demo.api.get(`${CONTROL}/fee-sla`, (c) => c.json(feeAuditView(scopeFor(c))))

  demo.api.post(`${CONTROL}/contratos`, async (c) => {
    const contract = parseContract((await parseEditForm(c)).body)
    contractsFor(c).set(contract.id, contract)
    return c.json(contract)
  })

  demo.api.delete(`${CONTROL}/contratos/:id`, (c) =>
    contractsFor(c).delete(c.req.param('id')) ? c.json({ ok: true }) : rejectRequest(404, 'Ese contrato ya no existe.'),
  )
}
