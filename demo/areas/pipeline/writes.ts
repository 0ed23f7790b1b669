/*
 * Finds records and checks the bodies of the CRM writes. The parsers serve both creating and
 * editing: given the record as it was, they lay the body over it and check the combined result.
 * They return plain fields and change nothing themselves, so the caller saves only after all
 * checks have passed.
 */
import { asText } from '#base/values.ts'
import { ACTIVITY_KINDS, CRM_STAGES } from '#workspaces/shared/crm.ts'
import type { Trade } from '../../company/trade/trade.ts'
import { rejectRequest } from '../../demo.ts'
import { findById, requireDay, requireInteger } from '../../routes/requestValues.ts'
import type { Activity, Deal, Pipeline } from './records.ts'

type Body = Record<string, unknown>

const parseText = (sent: unknown) => asText(sent).trim()

/**
 * An empty value clears the day.
 */
const parseOptionalDay = (sent: unknown) => (sent ? requireDay(sent) : null)

export const findCustomer = ({ customers }: Trade, id: unknown) => (id ? findById(customers, id, 'ese cliente') : null)

/**
 * An archived deal counts as not found, so it can't be edited or given new activities.
 */
export const findDeal = ({ deals }: Pipeline, id: unknown) =>
  deals.find((deal) => deal.id === id && !deal.archived) ?? rejectRequest(404, 'No encontramos esa oportunidad.')

export const findActivity = ({ activities }: Pipeline, id: unknown) => findById(activities, id, 'esa actividad')

/** Returns the fields of a deal with the changes in `body`. A new stage sets its probability, unless one is sent. */
export function parseDeal(trade: Trade, body: Body, before?: Deal) {
  // The stored deal has a customer object and a prospect, while requests use `customerId` and
  // `customerName`, so these are translated first. The body comes last and wins. A field that
  // isn't sent keeps its value.
  const sent: Body = { ...before, customerId: before?.customer?.id, customerName: before?.prospect, ...body }
  const stage = CRM_STAGES.find(({ id }) => id === sent.stage) ?? rejectRequest(400, 'Elegí una etapa.')
  // Reads `body` because `sent` already contains the old probability. Moving a deal from proposal
  // to negotiation takes the probability of the new stage, while sending the same stage again
  // keeps one that was set by hand.
  const probability = body.probability ?? (stage.id === before?.stage ? before.probability : stage.probability)
  const customer = findCustomer(trade, sent.customerId)
  // A customer replaces the prospect, so the two names are never stored together.
  return {
    title: parseText(sent.title) || rejectRequest(400, 'El título es obligatorio.'),
    customer,
    prospect: customer ? '' : parseText(sent.customerName),
    stage: stage.id,
    amountCents: requireInteger(sent.amountCents, 0, Infinity, 'El importe no es válido.'),
    currency: asText(sent.currency).match(/^[A-Z]{3}$/)?.[0] ?? rejectRequest(400, 'Elegí una moneda.'),
    probability: requireInteger(probability, 0, 100, 'La probabilidad va de 0 a 100.'),
    expectedClose: parseOptionalDay(sent.expectedClose),
    owner: parseText(sent.owner),
    source: parseText(sent.source),
    lostReason: parseText(sent.lostReason),
    notes: parseText(sent.notes),
  }
}

export function parseActivity(trade: Trade, pipeline: Pipeline, body: Body, before?: Activity) {
  const sent: Body = { ...before, customerId: before?.customer?.id, ...body }
  // Without `dealId` the activity keeps its deal, even an archived one that `findDeal` would
  // reject. An empty `dealId` detaches it, and any other value has to be a deal that isn't
  // archived.
  const deal = body.dealId === undefined ? (before?.deal ?? null) : body.dealId ? findDeal(pipeline, body.dealId) : null
  // A deal takes precedence over a `customerId` in the request, which is then ignored. This keeps
  // the rule that only an activity without a deal has its own customer. `done` has to be the
  // boolean true; the text "true" counts as not done.
  return {
    kind: ACTIVITY_KINDS.has(asText(sent.kind)) ? asText(sent.kind) : rejectRequest(400, 'Elegí el tipo de actividad.'),
    title: parseText(sent.title) || rejectRequest(400, 'El resumen es obligatorio.'),
    body: parseText(sent.body),
    dueDate: parseOptionalDay(sent.dueDate),
    done: sent.done === true,
    deal,
    customer: deal ? null : findCustomer(trade, sent.customerId),
    owner: parseText(sent.owner),
  }
}
