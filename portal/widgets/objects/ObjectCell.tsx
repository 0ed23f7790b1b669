import type { ObjectField, ObjectRow, ObjectValue } from '#core/api/objectRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { formatDate, formatIsoValue } from '#locale/formatDates.ts'
import { MISSING } from '#locale/formatNumbers.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'
import { formatNumericValue, isBlank, isNumericField, pillToneOfOption } from './fieldValues.ts'

const EMPTY_CELL = <span className="text-muted">{MISSING}</span>

type Props = { field: ObjectField; value: ObjectValue | undefined; relations?: ObjectRow['relaciones'] }

function YesOrNo({ yes }: { yes: boolean }) {
  return useTexts(objectTexts)(yes ? 'o.yes' : 'o.no')
}

export function ObjectCell({ field, value, relations }: Props) {
  if (isBlank(value)) return EMPTY_CELL
  if (isNumericField(field))
    return <span className="figures whitespace-nowrap">{formatNumericValue(field, value)}</span>
  if (field.tipo === 'si_no') return <YesOrNo yes={Boolean(value)} />
  const text = String(value)
  if (field.tipo === 'relacion') {
    const related = relations?.[text]
    if (!related) return EMPTY_CELL
    return related.baja ? <s className="text-muted">{related.titulo}</s> : related.titulo
  }
  if (field.tipo === 'estado') {
    const tone = pillToneOfOption(field.opciones?.indexOf(text) ?? -1)
    return (
      <Pill tone={tone} className={`h-5 align-top ${tone === 'neutral' ? 'text-ink' : ''}`}>
        {text}
      </Pill>
    )
  }
  const date = formatIsoValue(text) ?? (field.tipo === 'fecha' && formatDate(text))
  return date ? <span className="figures whitespace-nowrap">{date}</span> : text
}

export const RowCell = ({ field, row }: { field: ObjectField; row: ObjectRow }) => (
  <ObjectCell field={field} value={row.valores[field.clave]} relations={row.relaciones} />
)
