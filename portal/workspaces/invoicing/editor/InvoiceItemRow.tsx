/*
 * Renders one line of the invoice and reports each edit as a partial line, together with the
 * line's key. It keeps no state: the values come from `line`, the settings shared by all lines
 * from `rules`, and the subtotal from the parent. Choosing a product fills several fields at once,
 * and removing a line sends null instead of fields. The row is memoized, so it relies on the
 * parent to keep unchanged props identical between renders.
 */
import { type ComponentProps, type MouseEvent, memo, type ReactNode } from 'react'
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { isAutoFocusAllowed } from '#base/isAutoFocusAllowed.ts'
import { selectText } from '#base/mouseButton.ts'
import type { InvoicingProduct } from '#core/api/invoicing/setupRecords.ts'
import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { AmountInput } from '#kit/fields/AmountInput.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { NumberInput } from '#kit/fields/NumberInput.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { ArrowsRightLeftIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import type { Cents } from '#locale/money.ts'
import { thousandsWarning } from '../../shared/figures.ts'
import { parseVatChoice, toVatChoice } from '../invoice/vatChoice.ts'
import { formatRate } from '../invoice/vouchers.ts'
import { changesForChosenProduct } from './dependentChanges.ts'
import type { TypedLine } from './typedInvoice.ts'

/**
 * `InvoiceLines` uses the same tracks for its headings, so both stay aligned. There are seven: the
 * five fields take one each, and the last cell of a row spans two, for the subtotal and the remove
 * button. A change in the number of tracks must be matched by these spans and by the headings.
 */
export const LINE_COLUMNS = '@4xl:grid-cols-[minmax(0,1fr)_4.5rem_9.5rem_7.25rem_4.5rem_8.25rem_2rem]'

/**
 * What all lines of the invoice have in common. `fromOrder`: whether products and prices come from a marketplace order,
 * and cannot be changed.
 */
export type CommonLineProps = {
  /**
   * With the letter C, the row hides the switch for prices with VAT and disables the choice of a
   * rate.
   */
  letter: string
  currency: string
  /**
   * Locks the product, the price and the VAT switch. Description, quantity, VAT rate and discount
   * can still be edited.
   */
  fromOrder: boolean
  /**
   * Holds only products that fit the currency of the invoice. If it is empty, the row shows no
   * product list at all.
   */
  catalogue: InvoicingProduct[]
  /**
   * Rendered once by the parent and shared by all rows, so that a long catalogue is not turned
   * into options again for each line.
   */
  productOptions: ReactNode
  vatOptions: ReactNode
}

type Props = {
  line: TypedLine
  rules: CommonLineProps
  /**
   * Undefined if the totals have no entry at the index of this line.
   */
  totalCents: Cents | null | undefined
  /**
   * Moves the focus to the description when the row mounts. Setting it later has no effect,
   * because `autoFocus` works only at mount.
   */
  isNew: boolean
  /**
   * Disables the remove button, so that the user cannot delete the last remaining line.
   */
  isOnly: boolean
  /**
   * Null in place of fields removes the line. The function takes the key as an argument, so one
   * stable function can serve all rows.
   */
  onChange: (key: number, fields: Partial<TypedLine> | null) => void
}

/** A field whose label is visible only in the narrow layout, which has no column headings. */
const ItemRowField = ({ className, ...field }: ComponentProps<typeof Field>) => (
  <Field
    {...field}
    className={classNames('gap-1', className)}
    labelClassName="@4xl:hidden font-normal text-caption text-muted"
  />
)

/**
 * `memo` compares the props one by one, so typing in one line skips the others as long as their
 * `line`, `rules` and `onChange` are the same objects as before. An inline function or a fresh
 * `rules` object from the parent would make each keystroke render all rows.
 */
export const InvoiceItemRow = memo(function InvoiceItemRow({
  line,
  rules,
  totalCents,
  isNew,
  isOnly,
  onChange,
}: Props) {
  const { currency, fromOrder, catalogue } = rules
  const change = (fields: Partial<TypedLine>) => onChange(line.key, fields)
  const showsVat = rules.letter !== 'C'
  // The quantity is handled as text, because the pattern, the warning and the check for "1" all
  // work on what the user sees. A missing quantity becomes an empty field.
  const quantity = String(line.quantity ?? '')
  // The pattern of the field cannot tell a thousands separator from a decimal one: "1.500" passes
  // as a number with three decimals. Hence this separate message, which informs but does not block
  // the form.
  const warning = thousandsWarning(quantity)

  /** Removes the line, and moves the focus to the next or the previous one. */
  function remove({ currentTarget }: MouseEvent) {
    // The neighbor must be found and focused before `onChange`, while this row is still in the
    // list; afterwards the focused button is gone. The next line is preferred, and the last line
    // falls back to the previous one. The first input of a row is its description.
    const row = currentTarget.closest('li')
    const neighbor = row?.nextElementSibling ?? row?.previousElementSibling
    if (isAutoFocusAllowed()) neighbor?.querySelector('input')?.focus()
    onChange(line.key, null)
  }

  // The empty option matches no product, so it only removes the link to the catalogue and leaves
  // the description, price and VAT as they are. A real product overwrites all of these and sets
  // the price to be without VAT.
  function chooseProduct(id: string) {
    const product = catalogue.find((product) => product.id === id)
    change(product ? changesForChosenProduct(product) : { productId: undefined })
  }

  // The VAT switch flips only `priceIncludesVat`. The typed price stays the same number and is
  // merely read differently, so the label of the field changes with it.
  return (
    // `content-visibility` skips the layout of lines outside the visible area, so that typing stays fast in a long
    // invoice.
    <li
      className={`grid @2xl:grid-cols-[5.5rem_minmax(0,1fr)_8rem_5.5rem_11rem] grid-cols-2 gap-2 border-t px-4.5 py-3 [contain-intrinsic-height:auto_8rem] [content-visibility:auto] ${LINE_COLUMNS}`}
    >
      <div className="@4xl:col-span-1 col-span-full grid @2xl:@max-4xl:grid-cols-[minmax(0,1fr)_17rem] grid-cols-1 content-start items-start @2xl:@max-4xl:gap-2 gap-1">
        <ItemRowField label="Descripción">
          <TextInput
            aria-label="Descripción"
            placeholder="Descripción del producto o servicio"
            required
            autoFocus={isNew}
            value={line.description}
            onChange={(description) => change({ description })}
          />
        </ItemRowField>
        {catalogue.length > 0 && (
          <Select
            aria-label="Elegir producto del catálogo"
            disabled={fromOrder}
            value={line.productId ?? ''}
            onChange={({ target }) => chooseProduct(target.value)}
            className="field @2xl:@max-4xl:mt-5 @2xl:@max-4xl:h-9 h-7 rounded-compact border-transparent bg-soft text-caption text-muted"
          >
            {rules.productOptions}
          </Select>
        )}
      </div>
      <ItemRowField label="Cantidad">
        <TextInput
          aria-label="Cantidad"
          inputMode="decimal"
          required
          pattern="\s*\d{1,9}([.,]\d{1,6})?\s*"
          title="Escribí el número sin separar los miles, con hasta seis decimales."
          value={quantity}
          // Select the proposed quantity 1, so that typing "3" replaces it. In any other quantity, the user may want to
          // correct a single digit.
          onFocus={quantity === '1' ? selectText : undefined}
          onChange={(text) => change({ quantity: text })}
        />
      </ItemRowField>
      <ItemRowField label={line.priceIncludesVat ? 'Precio con IVA' : showsVat ? 'Precio sin IVA' : 'Precio'}>
        <AmountInput
          aria-label="Precio unitario"
          placeholder="0,00"
          allowZero
          currency={currency}
          readOnly={fromOrder}
          value={line.price}
          onChange={(price) => change({ price })}
        />
        {showsVat && (
          <ActionButton
            type="button"
            size="sm"
            variant={line.priceIncludesVat ? 'secondary' : 'ghost'}
            disabled={fromOrder}
            onClick={() => change({ priceIncludesVat: !line.priceIncludesVat })}
            className={classNames('self-end [&_svg]:size-3', !line.priceIncludesVat && 'text-muted')}
          >
            <ArrowsRightLeftIcon />
            {line.priceIncludesVat ? 'Con IVA incluido' : 'Sin IVA'}
          </ActionButton>
        )}
      </ItemRowField>
      <ItemRowField label="IVA">
        <Select
          aria-label="Alícuota de IVA"
          searchable={false}
          disabled={!showsVat}
          value={showsVat ? toVatChoice(line) : ''}
          // A prepared draft may have a VAT rate that is not in the list. Show it, because it is part of the total.
          placeholder={line.vatBp == null ? undefined : formatRate(line.vatBp)}
          onChange={({ target }) => change(parseVatChoice(target.value))}
        >
          {rules.vatOptions}
        </Select>
      </ItemRowField>
      <ItemRowField label="Descuento %">
        <NumberInput
          aria-label="Descuento porcentual"
          min={0}
          max={100}
          decimals={2}
          placeholder="0"
          value={line.discount}
          onChange={(discount) => change({ discount })}
        />
      </ItemRowField>
      <div className="relative @2xl:col-span-1 @4xl:col-span-2 col-span-full @2xl:@max-4xl:mt-5 flex h-9 items-center justify-end gap-2">
        <span className="@4xl:sr-only @2xl:absolute -top-5 right-10 mr-auto text-caption text-muted">Subtotal</span>
        <span className="figures whitespace-nowrap font-semibold">{formatCents(totalCents, currency)}</span>
        <IconButton label="Quitar concepto" disabled={isOnly} onClick={remove}>
          <TrashIcon />
        </IconButton>
      </div>
      {warning && (
        <p role="status" className="col-span-full text-caption text-warn">
          <span ref={announceToScreenReaders}>{warning}</span>
        </p>
      )}
    </li>
  )
})
