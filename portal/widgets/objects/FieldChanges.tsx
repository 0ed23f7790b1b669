import type { DataObject, FieldChange, ObjectValue } from '#core/api/objectRecords.ts'
import { formatIsoValue } from '#locale/formatDates.ts'
import { formatNumber, MISSING } from '#locale/formatNumbers.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'
import { formatNumericValue, isBlank } from './fieldValues.ts'

/** Shows "before → after" for each changed field. Used in the history of a row and in the approvals. */
export function FieldChanges({ object, changes }: { object: DataObject; changes?: FieldChange[] }) {
  const t = useTexts(objectTexts)
  function formatValue(name: string, value: ObjectValue) {
    if (isBlank(value)) return MISSING
    const amount = object.campos.find(({ nombre, tipo }) => nombre === name && tipo === 'monto')
    if (amount) return formatNumericValue(amount, value)
    if (typeof value === 'boolean') return t(value ? 'o.yes' : 'o.no')
    return typeof value === 'number' ? formatNumber(value, 6) : (formatIsoValue(String(value)) ?? String(value))
  }
  return changes?.map(({ campo, antes, despues }) => (
    <p key={campo} className="wrap-anywhere mt-0.5 text-compact tabular-nums">
      <span className="text-muted">{campo}:</span> <del className="text-muted">{formatValue(campo, antes)}</del> →{' '}
      <ins className="font-semibold no-underline">{formatValue(campo, despues)}</ins>
    </p>
  ))
}
