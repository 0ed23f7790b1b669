import { type KeyboardEvent, useEffect, useRef } from 'react'
import { bringIntoView } from '#base/bringIntoView.ts'
import type { CurrentAccountRow, OpenDocument } from '#core/api/currentAccountRecords.ts'
import { mustChooseCompany } from '#core/api/write.ts'
import { Button } from '#core/ui/Button.tsx'
import { Warning } from '#kit/actions/Warning.tsx'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { formatMoney } from '#locale/formatNumbers.ts'
import { closeFormOnEscape } from '#workspaces/shared/forms/closeFormOnEscape.ts'
import { LabelSelect } from '#workspaces/shared/forms/LabelSelect.tsx'
import { WriteButton } from '#workspaces/shared/forms/WriteButton.tsx'
import { accountKey } from '../accountControls.ts'
import { useAccountTexts } from '../accountTexts.ts'
import { PaymentErrorNotice } from './PaymentErrorNotice.tsx'
import { type PaymentDraft, SUPPORTED_PAYMENT_METHODS } from './usePaymentDraft.ts'
import type { PaymentWrites } from './usePaymentWrites.ts'

type Props = {
  row: CurrentAccountRow
  documents: OpenDocument[]
  draft: PaymentDraft
  payments: PaymentWrites
  onConfirm: () => void
  onCancel: () => void
}

export function PaymentForm({ row, documents, draft, payments, onConfirm, onCancel }: Props) {
  const t = useAccountTexts()
  const { writes } = payments
  const amount = useRef<HTMLInputElement>(null)
  // Ask for the company before the other fields. Choosing a company remounts the whole section, and typed values would
  // be lost.
  const needsCompany = row.tipo === 'proveedores' && !draft.values.documentId && mustChooseCompany()

  useEffect(() => {
    amount.current?.focus()
    amount.current?.select()
  }, [])

  function onKeyDown(event: KeyboardEvent) {
    // If the user opens the form with Enter and keeps the key pressed, do not submit the form.
    if (event.key === 'Enter' && event.repeat) event.preventDefault()
    closeFormOnEscape(onCancel)(event)
  }

  return (
    <form
      // The bottom scroll margin keeps the buttons clear of the docked assistant.
      ref={bringIntoView}
      aria-label={t(`cc.register_${row.tipo}`)}
      onKeyDown={onKeyDown}
      onSubmit={(event) => {
        event.preventDefault()
        // If the form is submitted with the keyboard, move focus to the amount, so that the user can correct it at once
        // if the payment fails.
        if (document.activeElement?.matches('[type=submit]:focus-visible')) amount.current?.focus()
        onConfirm()
      }}
      className="grid scroll-mb-28 grid-cols-1 gap-3 rounded-control border bg-surface p-3 print:hidden"
    >
      <div className="flex flex-wrap gap-3 *:grow">
        {documents.length > 0 && (
          <Field label={t('cc.document')} className="basis-72">
            <Select value={draft.values.documentId ?? ''} onChange={({ target }) => draft.choose(target.value)}>
              {row.tipo === 'proveedores' && <option value="">{t('cc.on_account')}</option>}
              {documents.map(({ id, numero, saldo }) => (
                <option key={id} value={id}>{`${numero} (${formatMoney(saldo, row.moneda)})`}</option>
              ))}
            </Select>
          </Field>
        )}
        {!needsCompany && (
          <>
            <Field label={t('cc.amount', { currency: row.moneda })} className="basis-36">
              <AmountInput ref={amount} currency={row.moneda} allowZero allowNegative {...draft.field('cents')} />
            </Field>
            <Field label={t('an.date')} className="basis-32">
              <DateInput
                value={draft.values.date}
                // If the user empties the field, keep the date, and show it again when the field loses focus.
                onChange={({ target }) => target.value && draft.change({ date: target.value })}
              />
            </Field>
            <Field label={t('cc.method')} className="basis-36">
              <LabelSelect
                labels={Object.fromEntries(SUPPORTED_PAYMENT_METHODS.map((method) => [method, t(`cc.${method}`)]))}
                {...draft.choice('method')}
              />
            </Field>
            <Field label={t('cc.reference')} className="basis-44">
              <TextInput placeholder={t('cc.reference_hint')} {...draft.field('reference')} />
            </Field>
          </>
        )}
      </div>
      {needsCompany && <Warning role="status">{t('c.que_empresa')}</Warning>}
      <PaymentErrorNotice row={row} payments={payments} />
      <div className="flex justify-end gap-2">
        <Button variant="ghost" onClick={onCancel}>
          {t('c.cancelar')}
        </Button>
        {!needsCompany && (
          <WriteButton type="submit" variant="dark" writes={writes} name={accountKey(row)} busyLabel={t('c.guardando')}>
            {t('cc.confirm')}
          </WriteButton>
        )}
      </div>
    </form>
  )
}
