/*
 * Requests a CAEA for half a month and lists the codes that an issuer already has. The form starts
 * at the current fortnight and appears only with `canEmit`, while the list does not depend on it.
 * Requests run through the card action, whose outcome is shown only for the issuer it was
 * requested for.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { digitsOf } from '#base/text.ts'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { Button } from '#core/ui/Button.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { businessToday, monthOf } from '#locale/calendar.ts'
import { LabelSelect } from '../../shared/forms/LabelSelect.tsx'
import { PlainList, PlainListItem } from '../../shared/page/PlainList.tsx'
import { CardActionOutcome } from '../parts/ActionOutcome.tsx'
import { CollapsibleCard } from '../parts/CollapsibleCard.tsx'
import { Form } from '../parts/Form.tsx'
import { type PageActionProps, useCardAction } from '../parts/useCardAction.ts'

/**
 * The keys are the values of `order`, which the draft holds as text.
 */
const FORTNIGHTS = { 1: '1° quincena (1 al 15)', 2: '2° quincena (16 al fin de mes)' }

/**
 * Expects a day as YYYY-MM-DD, where the day of the month starts at index 8. Day 15 still gives
 * order "1", and day 16 gives "2".
 */
const fortnightOf = (day: string) => ({ period: digitsOf(monthOf(day)), order: Number(day.slice(8)) > 15 ? '2' : '1' })

/** The CAEA codes of an issuer. ARCA grants each one in advance, to issue invoices for half a month. */
function CaeaCodes({ issuerId }: { issuerId: string }) {
  // The issuer is part of the key, so the codes of one issuer are never cached as those of
  // another.
  const codes = useQuery({
    queryKey: ['invoicing', 'caea', issuerId],
    queryFn: () => invoicingApi.issuerCaeas(issuerId),
  })
  // A period spans a whole month and can appear once for each half, so the row key joins the
  // period and the fortnight.
  return (
    <ScreenState query={codes} empty="Todavía no hay CAEA registrados para este emisor." className="min-h-20">
      {(rows) => (
        <PlainList>
          {rows.map(({ caea, period, fortOrder, infoDue }) => (
            <PlainListItem
              key={`${period} ${fortOrder}`}
              detail={`Período ${period} · ${fortOrder}° quincena · Tope rendición ${infoDue}`}
            >
              <span className="figures">CAEA {caea}</span>
            </PlainListItem>
          ))}
        </PlainList>
      )}
    </ScreenState>
  )
}

export function CaeaPanel({ issuerId, canEmit, ...page }: PageActionProps & { issuerId: string; canEmit: boolean }) {
  const action = useCardAction(page)
  // The issuer of the latest request. The panel can stay mounted while `issuerId` changes, and
  // without this check the outcome for one issuer would appear under another.
  const [requestedIssuerId, setRequestedIssuerId] = useState<string>()
  const draft = useDraft(fortnightOf(businessToday()), { warnOnLeave: false, presets: ['period', 'order'] })
  const { period, order } = draft.values

  // Records the issuer before the action starts, so that a failure is shown as well as a success.
  // The text in `order` becomes the number 1 or 2 that the API call takes.
  function request() {
    setRequestedIssuerId(issuerId)
    return action.run(() => invoicingApi.requestIssuerCaea(issuerId, period, order === '2' ? 2 : 1))
  }

  // The period field keeps only digits, six at most, and the button stays disabled until all six
  // are there or while an action is running.
  return (
    <CollapsibleCard
      title="Contingencia y alto volumen (CAEA)"
      description="Autorizaciones anticipadas por quincena para emitir sin cortes y rendir luego a ARCA."
    >
      {canEmit && (
        <div className="px-4.5 pb-3">
          <Form label="Solicitar CAEA" onSubmit={request}>
            <div className="flex flex-wrap items-end gap-3">
              <Field label="Período (AAAAMM)" required className="grow basis-36">
                <TextInput
                  inputMode="numeric"
                  value={period}
                  onChange={(text) => draft.change({ period: digitsOf(text).slice(0, 6) })}
                />
              </Field>
              <Field label="Quincena" className="grow basis-60">
                <LabelSelect labels={FORTNIGHTS} {...draft.choice('order')} />
              </Field>
              <Button type="submit" disabled={action.busy || period.length !== 6}>
                Solicitar / Consultar CAEA
              </Button>
            </div>
            {requestedIssuerId === issuerId && <CardActionOutcome {...action} />}
          </Form>
        </div>
      )}
      <CaeaCodes issuerId={issuerId} />
    </CollapsibleCard>
  )
}
