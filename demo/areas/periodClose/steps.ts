/*
 * Changes the close of a reconciliation run, one request at a time. A step gets the opened run and
 * the request body, rejects the request if a condition fails, and only then writes to the ledger.
 * Preparing stores who did it and the unresolved cents; certifying compares both with the current
 * user and the current sums. A period therefore goes from prepared to certified, and a certified
 * one can be reopened with a reason.
 */
import { asText } from '#base/values.ts'
import { rejectRequest } from '../../demo.ts'
import { isCertified } from '../reconciliation/close.ts'
import { lineKey } from '../reconciliation/lines.ts'
import { type OpenRun, openRun } from '../reconciliation/openRun.ts'
import { findRun, runsOf } from '../reconciliation/runs.ts'
import { CAUSES, exceptionsOf, findException, isOpen, STATES, sumUnresolvedCents } from './exceptions.ts'

type Body = Record<string, unknown>

/** `accion` and `motivo` go into the audit trail. The other fields are the response. */
export type Step = (open: OpenRun, body: Body) => { accion: string; motivo?: string }

export const classifyException: Step = (open, body) => {
  const key = lineKey(findException(open, body).line)
  // An unknown value is treated like an absent one, so one valid field is enough.
  const [causa, estado] = [CAUSES.find((cause) => cause === body.causa), STATES.find((state) => state === body.estado)]
  if (!causa && !estado) rejectRequest(400, 'Elegí una causa o un estado.')
  const { classified } = open.ledger.close
  // Only the fields that were sent are merged. Sending just a `causa` keeps the `estado` that was
  // stored before.
  classified.set(key, { ...classified.get(key), ...(causa && { causa }), ...(estado && { estado }) })
  return { accion: 'excepción_actualizada' }
}

/** Carries over the open items of an earlier run, to be matched by hand. The rules ignore them. */
export const carryOverOpenItems: Step = ({ scope, run, lines, ledger }, body) => {
  const { close } = ledger
  const source = findRun(runsOf(scope), body.corridaOrigenId)
  // The source has to end strictly before this run starts. A source whose `hasta` equals this
  // run's `desde` is rejected too.
  if (source.entry.asociacion !== run.entry.asociacion || source.entry.hasta >= run.entry.desde) {
    rejectRequest(400, 'Solo se pueden arrastrar partidas de un período anterior de la misma cuenta.')
  }
  const earlier = openRun(scope, source)
  // Lines that are already carried are skipped, so repeating the request doesn't overwrite how
  // they were classified here in the meantime.
  const newItems = exceptionsOf(earlier).filter(({ line, item }) => isOpen(item) && !close.carried.has(lineKey(line)))
  for (const { line, item } of newItems) {
    const key = lineKey(line)
    // An item that the source run had itself carried over keeps its first origin. `periodoOrigen`
    // is used only for items that the source run didn't carry.
    close.carried.set(key, earlier.ledger.close.carried.get(key) ?? { run: source, period: asText(body.periodoOrigen) })
    close.classified.set(key, { causa: item.causa, estado: item.estado })
    ledger.seen.add(key)
  }
  if (newItems.length) ledger.revision += 1
  // `newItems` can include items that another run has matched since. Count only the lines that were really added.
  return { accion: 'pendientes_arrastrados', arrastradas: openRun(scope, run).lines.length - lines.length }
}

function requireReviewedMatches({ groups }: OpenRun) {
  const waiting = groups.filter(({ confirmed }) => !confirmed).length
  if (waiting) {
    rejectRequest(
      409,
      `Coincidencias sin revisar: ${waiting}. Confirmalas o desconcilialas antes de cerrar el período.`,
    )
  }
}

export const prepareClose: Step = (open, body) => {
  requireReviewedMatches(open)
  const cents = sumUnresolvedCents(open)
  // The client sends back the sums that the user saw. The comparison is strict, so a missing field
  // or a number sent as text is rejected as well.
  if (cents.banco !== body.partidasBancoCentavos || cents.contabilidad !== body.partidasLibrosCentavos) {
    rejectRequest(409, 'Las partidas abiertas cambiaron. Revisalas y prepará el cierre de nuevo.')
  }
  const { username, name } = open.scope.session.user
  open.ledger.close.prepared = { by: username, cents }
  open.ledger.close.certification = { estado: 'preparado', preparadoPor: name }
  return { accion: 'cierre_preparado' }
}

export const certifyPeriod: Step = (open) => {
  const { close } = open.ledger
  const { certification, prepared } = close
  const { username, name } = open.scope.session.user
  // `prepared` stays set after certifying and reopening, so the state has to be checked too. It
  // stops a second certification and one right after a reopening.
  if (certification?.estado !== 'preparado' || !prepared) rejectRequest(409, 'Primero hay que preparar el cierre.')
  if (prepared.by === username)
    rejectRequest(403, 'Quien preparó el cierre no puede certificarlo: tiene que aprobarlo otra persona.')
  // Matches and open items can change between the two steps, so both checks of `prepareClose` are
  // repeated, now against the stored sums.
  requireReviewedMatches(open)
  const cents = sumUnresolvedCents(open)
  if (cents.banco !== prepared.cents.banco || cents.contabilidad !== prepared.cents.contabilidad) {
    rejectRequest(409, 'Las partidas abiertas cambiaron desde que se preparó el cierre. Hay que prepararlo de nuevo.')
  }
  close.certification = { ...certification, estado: 'certificado', aprobadoPor: name }
  return { accion: 'período_certificado' }
}

export const reopenPeriod: Step = ({ ledger: { close } }, body) => {
  const motivo = asText(body.motivo).trim() || rejectRequest(400, 'Indicá el motivo de la reapertura.')
  if (!isCertified(close)) rejectRequest(409, 'Este período no está certificado.')
  // This replaces the whole certification, including the names in it. The period has to be
  // prepared again before it can be certified.
  close.certification = { estado: 'reabierto' }
  return { accion: 'período_reabierto', motivo }
}
