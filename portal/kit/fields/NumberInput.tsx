import { formatNumberForInput } from '#locale/formatNumbers.ts'
import { fieldTexts } from '#locale/texts/fields.ts'
import { type Translator, useTexts } from '#locale/translate.ts'
import { ParsedInput, type ParsedInputProps } from './ParsedInput.tsx'

type Rules = {
  min?: number
  max?: number
  /** The maximum number of decimals. By default, only whole numbers are allowed. */
  decimals?: number
}

type TypedNumber = number | null | undefined

/** Rejects thousands separators, because some people read "1.000" as one and others as a thousand. */
function parseNumber(
  text: string,
  { min = -Infinity, max = Infinity, decimals = 0 }: Rules,
  t: Translator<typeof fieldTexts>,
) {
  const typed = text.trim()
  if (!typed) return { value: null }
  const invalid = (validationMessage: string) => ({ value: Number.NaN, validationMessage })
  if (!new RegExp(decimals ? String.raw`^-?\d{1,12}([.,]\d{0,${decimals}})?$` : String.raw`^-?\d{1,12}$`).test(typed)) {
    return invalid(decimals ? t('number.decimals', { n: decimals }) : t('number.whole'))
  }
  const value = Number(typed.replace(',', '.'))
  if (value < min) return invalid(t('number.too_low', { min }))
  if (value > max) return invalid(t('number.too_high', { max }))
  return { value }
}

const formatNumberValue = (value: TypedNumber) =>
  typeof value !== 'number' ? '' : Number.isNaN(value) ? undefined : formatNumberForInput(value)

/**
 * An input for counts, percentages, ports and so on. Do not use the browser's number input: in some languages it reads
 * "2,5" as 25, and the mouse wheel changes its value. If the text is not a valid number, `onChange` passes NaN, and the
 * form cannot be submitted.
 */
export function NumberInput({ min, max, decimals, value, ...props }: ParsedInputProps<TypedNumber> & Rules) {
  const t = useTexts(fieldTexts)
  return (
    <ParsedInput<TypedNumber>
      {...props}
      value={value ?? null}
      parse={(text) => parseNumber(text, { min, max, decimals }, t)}
      format={formatNumberValue}
      retypeMessage={t('number.again')}
      // If negative numbers are allowed, show the letter keyboard. The numeric keypads of some phones have no minus
      // key.
      inputMode={min === undefined || min < 0 ? 'text' : decimals ? 'decimal' : 'numeric'}
    />
  )
}
