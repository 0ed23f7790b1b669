import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { useKeptTyping } from '#kit/unsaved/keptTyping.ts'
import { objectTexts } from '#locale/texts/objects.ts'
import { useTexts } from '#locale/translate.ts'
import type { Texts } from './fieldValues.ts'

type Typing = {
  /** Under it, what a lost session or a reload cuts short waits for the form's return. */
  name: string
  /** The changed fields only. */
  typed: Texts
  resume: (typed: Texts) => void
  busy: boolean
}

/** Asks before a half-filled row is dropped. While `busy`, it is not dropped at all. */
export function useTypedRow({ name, typed, resume, busy }: Typing) {
  const t = useTexts(objectTexts)
  const changed = Object.keys(typed).length > 0
  useKeptTyping<Texts>(`fila:${name}`, {
    unsaved: () => (changed ? { base: {}, typed } : undefined),
    resume: (kept) => resume(kept.typed),
  })
  return useLeaveCheck({ changed, busy, message: t('object.leave') })
}
