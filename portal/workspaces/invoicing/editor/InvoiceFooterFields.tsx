/*
 * Edits the notes, the second due date with its amount, and the payment coupon. Each field writes
 * straight into the shared invoice through `form.change`, so nothing is kept locally. The total is
 * passed in only to warn about a second amount that is too low.
 */
import type { PaymentCoupon } from '#core/api/invoicing/invoiceRecords.ts'
import { Card } from '#core/ui/Card.tsx'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { focusNextFieldOnEnter } from '#kit/fields/barcodeInput.ts'
import { DateInput } from '#kit/fields/DateInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextArea, TextInput } from '#kit/fields/TextInput.tsx'
import type { Cents } from '#locale/money.ts'
import { CollapsibleSection } from '../parts/CollapsibleSection.tsx'
import type { InvoiceForm } from './useInvoiceForm.ts'

/**
 * The order here is the order on the screen. Each name is both the React key and the property of
 * the coupon that the input reads and writes.
 */
const COUPON_FIELDS: Array<[name: keyof PaymentCoupon, label: string, placeholder?: string]> = [
  ['serviceAccount', 'N° de cuenta / abonado'],
  ['electronicCode', 'Código de pago electrónico'],
  ['barcode', 'Código de barras'],
  ['qrPayUrl', 'Enlace para QR de pago', 'https://'],
]

/** The fields that are printed at the bottom of the voucher. */
export function InvoiceFooterFields({ form, totalCents }: { form: InvoiceForm; totalCents: Cents | null }) {
  const { invoice, currency, change } = form
  // The amount is compared only when it is a number and the total is known. With a total of 100000
  // cents, 5000 shows the warning, while 100000 or an empty field does not. The warning is only a
  // hint and does not stop saving.
  const { secondPaymentDue, secondDue, paymentCoupon: coupon } = invoice
  // The amount for the second due date must include the total. If the user types only the surcharge, the payment coupon
  // asks for the surcharge alone.
  const isBelowTotal = typeof secondDue === 'number' && totalCents !== null && secondDue < totalCents
  // The section starts open if there is a second date or at least one coupon text, so that
  // existing values are not hidden. A cleared date is stored as null, not as an empty string. Each
  // coupon field spreads the current coupon before setting its own value, as the other three would
  // be lost otherwise; spreading a missing coupon is harmless. Enter in a text input would submit
  // the whole form, so the barcode field has its own key handler.
  return (
    <Card className="grid grid-cols-1 gap-3.5 px-4.5 py-4">
      <Field label="Observaciones (opcional)">
        <TextArea
          rows={2}
          placeholder="Aclaraciones, orden de compra, referencia comercial…"
          value={invoice.notes}
          onChange={(notes) => change({ notes })}
        />
      </Field>
      <CollapsibleSection
        summary="Segundo vencimiento y cupón de pago (servicios / abonos)"
        startsOpen={Boolean(secondPaymentDue) || Object.values(coupon ?? {}).some(Boolean)}
      >
        <div className="grid @2xl:grid-cols-3 @sm:grid-cols-2 grid-cols-1 gap-3">
          <Field label="2° vencimiento">
            <DateInput
              value={secondPaymentDue}
              onChange={({ target }) => change({ secondPaymentDue: target.value || null })}
            />
          </Field>
          <Field
            label="Importe 2° vencimiento"
            hint={
              isBelowTotal && (
                <span className="text-warn">Es menos que el total. Escribí todo lo que se paga ese día.</span>
              )
            }
          >
            <AmountInput
              allowZero
              currency={currency}
              placeholder="Mismo total"
              value={secondDue}
              onChange={(secondDue) => change({ secondDue })}
            />
          </Field>
          {COUPON_FIELDS.map(([name, label, placeholder]) => (
            <Field key={name} label={label}>
              <TextInput
                placeholder={placeholder}
                value={coupon?.[name]}
                onChange={(text) => change({ paymentCoupon: { ...coupon, [name]: text } })}
                onKeyDown={name === 'barcode' ? focusNextFieldOnEnter : undefined}
              />
            </Field>
          ))}
        </div>
      </CollapsibleSection>
    </Card>
  )
}
