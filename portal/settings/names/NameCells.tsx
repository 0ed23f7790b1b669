import { type KeyboardEvent, useEffect, useState } from 'react'
import { useStore } from '#base/store.ts'
import type { StoreAlias } from '#core/api/knowledge.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { CheckIcon } from '#locale/brivokUiIcons.ts'
import { storeTexts } from '#locale/texts/stores.ts'
import { useTexts } from '#locale/translate.ts'
import { type Column, keyOf, type Naming } from './naming.ts'

type Props = { alias: StoreAlias; naming: Naming }

const STEPS: Record<string, number> = { Enter: 1, ArrowDown: 1, ArrowUp: -1 }
const WORDS = {
  nombre: { label: 'store.name_of', placeholder: 'store.name_ph' },
  grupo: { label: 'store.group_of', placeholder: 'store.group_ph' },
} as const

const useRow = ({ alias, naming }: Props) => useStore(naming.rows, (rows) => rows[keyOf(alias)])

/**
 * Makes Escape call `undo` instead of closing the dialog. Listens on the window, which gets the key before the dialog.
 */
function useEscape(undo?: () => void) {
  useEffect(() => {
    if (!undo) return
    function hear(event: globalThis.KeyboardEvent) {
      if (event.key !== 'Escape') return
      event.stopPropagation()
      undo?.()
    }
    addEventListener('keydown', hear, true)
    return () => removeEventListener('keydown', hear, true)
  })
}

export function NameInput({ column, onEnter, ...props }: Props & { column: Column; onEnter: () => void }) {
  const t = useTexts(storeTexts)
  const { alias, naming } = props
  const row = useRow(props)
  const text = row?.typed[column] ?? alias[column] ?? ''
  const [before, setBefore] = useState<string>()
  const isEdited = before !== undefined && before !== text
  useEscape(isEdited ? () => naming.type(alias, column, before) : undefined)

  function move(event: KeyboardEvent<HTMLInputElement>) {
    const step = STEPS[event.key]
    if (!step || event.nativeEvent.isComposing) return
    event.preventDefault()
    const boxes = [...document.querySelectorAll<HTMLInputElement>(`[data-name-column=${column}]`)]
    const next = boxes[boxes.indexOf(event.currentTarget) + (event.shiftKey ? -step : step)] ?? event.currentTarget
    event.currentTarget.blur()
    next.focus()
    next.select()
  }

  // Show the row's error only once, below the first input that was changed.
  const showsError = column === (row?.typed.nombre === undefined ? 'grupo' : 'nombre')
  return (
    <Field
      label={`${t(WORDS[column].label)} ${alias.valor}`}
      labelClassName="sr-only"
      error={showsError && row?.save?.state === 'failed' && t('store.not_saved', { reason: row.save.reason })}
      className="-mx-2 gap-1"
    >
      <TextInput
        data-name-column={column}
        value={text}
        placeholder={t(WORDS[column].placeholder)}
        onChange={(typed) => naming.type(alias, column, typed)}
        onKeyDown={move}
        onFocus={() => {
          setBefore(text)
          onEnter()
        }}
        onBlur={() => {
          setBefore(undefined)
          naming.save(alias)
        }}
        className="h-8 text-ellipsis rounded-compact not-focus:not-hover:not-aria-invalid:border-transparent not-focus:bg-transparent px-2"
      />
    </Field>
  )
}

export function SaveStatus(props: Props) {
  const t = useTexts(storeTexts)
  const save = useRow(props)?.save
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
