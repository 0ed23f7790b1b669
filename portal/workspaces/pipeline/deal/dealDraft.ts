import { clamp } from '#base/values.ts'
import type { CrmDeal, CrmStage } from '#core/api/crm.ts'
import type { TypedAmount } from '#kit/fields/typedAmount.ts'
import { stageOf } from '#workspaces/shared/crm.ts'

/** A stored deal, or a new one with its initial stage. */
export type StoredOrNewDeal = CrmDeal | { id?: undefined; stage: CrmStage }

export function toDealDraft(storedOrNewDeal: StoredOrNewDeal, defaultCurrency: string) {
  const deal: Partial<CrmDeal> = storedOrNewDeal
  return {
    title: deal.title ?? '',
    customer: deal.customerId ? { id: deal.customerId, name: deal.customerName ?? '' } : null,
    prospect: deal.customerName ?? '',
    stage: storedOrNewDeal.stage,
    probability: (deal.probability ?? stageOf(storedOrNewDeal.stage).probability) as number | null | undefined,
    currency: deal.currency ?? defaultCurrency,
    amount: (deal.amountCents ?? null) as TypedAmount,
    expectedClose: deal.expectedClose ?? '',
    owner: deal.owner ?? '',
    source: deal.source ?? '',
    lostReason: deal.lostReason ?? '',
    notes: deal.notes ?? '',
  }
}

export type DealDraft = ReturnType<typeof toDealDraft>

/** Returns the deal to send, or undefined while the amount is invalid. */
export function toDealBody({ customer, amount, ...draft }: DealDraft) {
  if (amount === 'invalid') return undefined
  return {
    title: draft.title.trim(),
    customerId: customer?.id ?? null,
    customerName: customer?.name ?? draft.prospect.trim(),
    stage: draft.stage,
    amountCents: amount ?? 0,
    currency: draft.currency,
    probability: clamp(Math.round(draft.probability || 0), 0, 100),
    expectedClose: draft.expectedClose || null,
    owner: draft.owner.trim(),
    source: draft.source.trim(),
    lostReason: draft.lostReason.trim(),
    notes: draft.notes.trim(),
  }
}

type DealBody = NonNullable<ReturnType<typeof toDealBody>>

/** Pairs of fields that must be sent together. An amount without its currency, for example, would be wrong. */
const SENT_TOGETHER: Partial<Record<keyof DealBody, keyof DealBody>> = {
  stage: 'probability',
  customerId: 'customerName',
  customerName: 'customerId',
  amountCents: 'currency',
  currency: 'amountCents',
}

/**
 * Returns only the fields that the user has changed. The others are not sent, because a colleague may have changed them
 * since the deal was opened.
 */
export function pickChangedFields(initialValues: DealDraft, body: DealBody): Partial<DealBody> {
  const before = toDealBody(initialValues)
  const changed = (Object.keys(body) as Array<keyof DealBody>).filter((name) => body[name] !== before?.[name])
  const sent = changed.flatMap((name) => [name, SENT_TOGETHER[name] ?? name])
  return Object.fromEntries(sent.map((name) => [name, body[name]]))
}
