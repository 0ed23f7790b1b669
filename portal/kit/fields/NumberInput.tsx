import { formatTypedNumber } from '#locale/formatNumbers.ts'
import { fieldTexts } from '#locale/texts/fields.ts'
import { type Translator, useTexts } from '#locale/translate.ts'
import { ReadInput, type ReadProps } from './ReadInput.tsx'

type Rules = {
  min?: number
  max?: number
  /** How many may stand behind the decimal mark. Without it the number is whole. */
  decimals?: number
}

type TypedNumber = number | null | undefined

/** It has no thousands: "1.000" is one to some people and a thousand to others. */
function readNumber(
  text: string,
  { min = -Infinity, max = Infinity, decimals = 0 }: Rules,
  t: Translator<typeof fieldTexts>,
) {
  const typed = text.trim()
  if (!typed) return { value: null }
  const refuse = (complaint: string) => ({ value: Number.NaN, complaint })
  if (!new RegExp(decimals ? String.raw`^-?\d{1,12}([.,]\d{0,${decimals}})?$` : String.raw`^-?\d{1,12}$`).test(typed)) {
    return refuse(decimals ? t('number.decimals', { n: decimals }) : t('number.whole'))
  }
  const value = Number(typed.replace(',', '.'))
  if (value < min) return refuse(t('number.too_low', { min }))
  if (value > max) return refuse(t('number.too_high', { max }))
  return { value }
}

const writeNumber = (value: TypedNumber) =>
  typeof value !== 'number' ? '' : Number.isNaN(value) ? undefined : formatTypedNumber(value)

/**
 * A count, a percentage, a port. The browser's own number field reads "2,5" as 25 in some languages, and the mouse wheel
 * changes it. `onChange` hands over NaN while the text is no allowed number, and its form is not sent.
 */
export function NumberInput({ min, max, decimals, value, ...props }: ReadProps<TypedNumber> & Rules) {
  const t = useTexts(fieldTexts)
  return (
    <ReadInput<TypedNumber>
      {...props}
      value={value ?? null}
      read={(text) => readNumber(text, { min, max, decimals }, t)}
      write={writeNumber}
      again={t('number.again')}
      // The keypads of some phones have no minus.
      inputMode={min === undefined || min < 0 ? 'text' : decimals ? 'decimal' : 'numeric'}
    />
  )
}
