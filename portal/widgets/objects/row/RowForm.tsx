import type { KeyboardEvent, ReactNode, SubmitEvent } from 'react'
import type { DataObject, ObjectField } from '#core/api/objectRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { ShieldCheckIcon } from '#locale/brivokUiIcons.ts'
import { currentRegion } from '#locale/regions.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { type Translator, useTexts } from '#locale/translate.ts'
import type { InputTexts } from '../fieldValues.ts'
import { validateTaxIdEntry } from '../taxIds/validateTaxId.ts'
import { ObjectFieldInput } from './ObjectFieldInput.tsx'

/**
 * Returns a warning for an invalid tax number, except in Argentina. The user can save the row in spite of the warning.
 */
function taxIdWarning({ tipo: fieldType }: ObjectField, text: string, t: Translator<typeof objectTexts>) {
  const { codigo } = currentRegion()
  if (fieldType !== 'cuit' || codigo === 'AR' || !text.trim()) return undefined
  const { valido, motivo, tipo } = validateTaxIdEntry(codigo, text)
  return valido ? undefined : t.pick(motivo, `That ${tipo} is not valid.`, `Esse ${tipo} não é válido.`)
}

const fieldLabel = ({ nombre, tipo, moneda }: ObjectField) =>
  tipo === 'monto' && moneda && moneda !== 'ARS' ? `${nombre} (${moneda})` : nombre

/**
 * Ignores the repeated events of a held Enter key. The key press that opened the dialog must not also save an empty
 * row.
 */
function ignoreHeldEnter(event: KeyboardEvent) {
  if (event.key === 'Enter' && event.repeat) event.preventDefault()
}

type Props = {
  id?: string
  object: DataObject
  fields: ObjectField[]
  texts: InputTexts
  onChange: (texts: InputTexts) => void
  onSubmit: (form: HTMLFormElement) => void
  disabled?: boolean
  autoFocus?: boolean
  children?: ReactNode
}

/** The inputs for the fields of a row. Used in the row's dialog and in the form widget. */
export function RowForm({ id, object, fields, texts, onChange, onSubmit, disabled, autoFocus, children }: Props) {
  const t = useTexts(objectTexts)

  function submit(event: SubmitEvent<HTMLFormElement>) {
    event.preventDefault()
    // Check these inputs here, because the server cannot. A half-typed date is not sent at all, and an ambiguous amount
    // could be misread.
    const invalidInput = [...event.currentTarget.querySelectorAll('input')].find(({ validity }) => validity.customError)
    if (invalidInput) invalidInput.reportValidity()
    else if (!disabled) onSubmit(event.currentTarget)
  }

  return (
    <form id={id} noValidate onSubmit={submit} onKeyDown={ignoreHeldEnter} className="@container">
      <div className="grid @md:grid-cols-2 grid-cols-1 gap-x-4 gap-y-3.5">
        {fields.map((field, index) => {
          const text = texts[field.clave] ?? ''
          const isProtected = object.aprobacion?.campos.includes(field.clave)
          return (
            <Field
              key={field.clave}
              label={fieldLabel(field)}
              required={field.requerido}
              error={taxIdWarning(field, text, t)}
              hint={
                isProtected && (
                  <Pill tone="warn" className="h-5 px-1.75">
                    <ShieldCheckIcon className="size-3" />
                    {t('o.needs_approval')}
                  </Pill>
                )
              }
              className={field.tipo === 'texto' ? 'col-span-full' : undefined}
              labelClassName="wrap-anywhere"
            >
              <ObjectFieldInput
                field={field}
                value={text}
                onChange={(typed) => onChange({ ...texts, [field.clave]: typed })}
                disabled={disabled}
                autoFocus={autoFocus && index === 0}
              />
            </Field>
          )
        })}
        {children}
      </div>
    </form>
  )
}
