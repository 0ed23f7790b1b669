import { type KeyboardEvent, useEffect, useState } from 'react'
import { useStore } from '#base/store.ts'
import type { StoreAlias } from '#core/api/knowledge.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { CheckIcon } from '#locale/brivokUiIcons.ts'
import { storeTexts } from '#locale/texts/stores.ts'
import { useTexts } from '#locale/translate.ts'
import { aliasKey, type EditableColumn, type NameEdits } from './nameEdits.ts'

type Props = { alias: StoreAlias; edits: NameEdits }

const LABELS = {
  nombre: { label: 'store.name_of', placeholder: 'store.name_ph' },
  grupo: { label: 'store.group_of', placeholder: 'store.group_ph' },
} as const

const useRowEdits = ({ alias, edits }: Props) => useStore(edits.rows, (rows) => rows[aliasKey(alias)])

/**
 * Makes Escape call `undo` instead of closing the dialog. Listens on the window, which receives the event first.
 */
function useEscapeToUndo(undo?: () => void) {
  useEffect(() => {
    if (!undo) return
    function undoOnEscape(event: globalThis.KeyboardEvent) {
      if (event.key !== 'Escape') return
      event.stopPropagation()
      undo?.()
    }
    addEventListener('keydown', undoOnEscape, true)
    return () => removeEventListener('keydown', undoOnEscape, true)
  })
}

export function NameInput({ column, onFocus, ...props }: Props & { column: EditableColumn; onFocus: () => void }) {
  const t = useTexts(storeTexts)
  const { alias, edits } = props
  const row = useRowEdits(props)
  const text = row?.typed[column] ?? alias[column] ?? ''
  const [textOnFocus, setTextOnFocus] = useState<string>()
  const isEdited = textOnFocus !== undefined && textOnFocus !== text
  useEscapeToUndo(isEdited ? () => edits.setText(alias, column, textOnFocus) : undefined)

  function leaveOnEnter({ key, nativeEvent, currentTarget }: KeyboardEvent<HTMLInputElement>) {
    if (key === 'Enter' && !nativeEvent.isComposing) currentTarget.blur()
  }

  // Show the row's error only once, below the first input that was changed.
  const showsError = column === (row?.typed.nombre === undefined ? 'grupo' : 'nombre')
  return (
    <Field
      label={`${t(LABELS[column].label)} ${alias.valor}`}
      labelClassName="sr-only"
      error={showsError && row?.save?.state === 'failed' && t('store.not_saved', { reason: row.save.reason })}
      className="-mx-2 gap-1"
    >
      <TextInput
        value={text}
        placeholder={t(LABELS[column].placeholder)}
        onChange={(typed) => edits.setText(alias, column, typed)}
        onKeyDown={leaveOnEnter}
        onFocus={() => {
          setTextOnFocus(text)
          onFocus()
        }}
        onBlur={() => {
          setTextOnFocus(undefined)
          edits.saveRow(alias)
        }}
        className="h-8 text-ellipsis rounded-compact not-focus:not-hover:not-aria-invalid:border-transparent not-focus:bg-transparent px-2"
      />
    </Field>
  )
}

export function SaveStatus(props: Props) {
  const t = useTexts(storeTexts)
  const save = useRowEdits(props)?.save
  return (
    <span role="status" className="grid w-4 place-items-center">
      {save?.state === 'saving' && (
        <span role="img" aria-label={t('store.saving')} className="text-muted">
          …
        </span>
      )}
      {save?.state === 'saved' && (
        <span role="img" aria-label={t('store.saved')}>
          <CheckIcon className="size-4 text-ok" />
        </span>
      )}
      {save?.state === 'failed' && (
        <span title={save.reason} className="font-bold text-bad">
          !
        </span>
      )}
    </span>
  )
}
