import { useRef } from 'react'
import { flushSync } from 'react-dom'
import { ignoreDoubleClick } from '#base/clicks.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { EmptyState } from '#kit/loading/ScreenState.tsx'
import { PlusIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { FieldGrid } from '../parts/Form.tsx'
import { WorkspaceCard } from '../parts/WorkspaceCard.tsx'

export const CONTACTS = {
  texts: {
    title: 'Personas de contacto',
    singular: 'Contacto',
    add: 'Agregar contacto',
    remove: 'Quitar contacto',
    none: 'Todavía no hay contactos adicionales.',
  },
  labels: { name: 'Nombre', role: 'Área o función', email: 'Correo', phone: 'Teléfono' },
}

export const SITES = {
  texts: {
    title: 'Sedes y domicilios',
    singular: 'Sede',
    add: 'Agregar sede',
    remove: 'Quitar sede',
    none: 'Todavía no hay sedes adicionales.',
  },
  labels: {
    name: 'Nombre de la sede',
    address: 'Domicilio',
    city: 'Localidad',
    province: 'Provincia',
    postalCode: 'Código postal',
  },
}

type Props<Name extends string> = {
  texts: typeof CONTACTS.texts
  labels: Record<Name, string>
  rows: Array<Record<Name, string>>
  canEdit: boolean
  onChange: (rows: Array<Record<Name, string>>) => void
}

/** The contacts or the sites of a customer: groups of text fields that can be added and removed. */
export function RepeatedFields<Name extends string>({ texts, labels, rows, canEdit, onChange }: Props<Name>) {
  const names = Object.keys(labels) as Name[]
  const [lastGroup, addButton] = [useRef<HTMLFieldSetElement>(null), useRef<HTMLButtonElement>(null)]

  function add() {
    const blank = Object.fromEntries(names.map((name) => [name, ''])) as Record<Name, string>
    flushSync(() => onChange([...rows, blank]))
    lastGroup.current?.querySelector('input')?.focus()
  }
  function remove(index: number) {
    ignoreDoubleClick()
    onChange(rows.toSpliced(index, 1))
    addButton.current?.focus({ preventScroll: true })
  }

  return (
    <WorkspaceCard
      title={texts.title}
      action={
        canEdit && (
          <ActionButton ref={addButton} type="button" onClick={add} className="print:hidden">
            <PlusIcon />
            {texts.add}
          </ActionButton>
        )
      }
    >
      {[...rows.entries()].map(([index, row]) => (
        <fieldset
          key={index}
          ref={index === rows.length - 1 ? lastGroup : undefined}
          aria-label={`${texts.singular} ${index + 1}`}
          className="grid min-w-0 gap-2 border-t pt-3"
        >
          <FieldGrid>
            {names.map((name) => (
              <Field key={name} label={labels[name]}>
                <TextInput
                  type={name === 'email' ? 'email' : 'text'}
                  value={row[name]}
                  onChange={(text) => onChange(rows.with(index, { ...row, [name]: text }))}
                />
              </Field>
            ))}
          </FieldGrid>
          {canEdit && (
            <ActionButton
              type="button"
              variant="ghost"
              onClick={() => remove(index)}
              className="justify-self-end print:hidden"
            >
              <TrashIcon />
              {texts.remove}
            </ActionButton>
          )}
        </fieldset>
      ))}
      {!rows.length && <EmptyState>{texts.none}</EmptyState>}
    </WorkspaceCard>
  )
}
