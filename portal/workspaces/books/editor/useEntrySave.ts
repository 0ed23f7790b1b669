import { useRef } from 'react'
import { type EntryForm, ledgerApi } from '#core/api/ledgerApi.ts'
import { useBookWrites } from '../queries.ts'

/** Saving and posting are two requests. When the second fails, the next try changes the draft that the first one made. */
export function useEntrySave(sociedad: string, draftId?: string) {
  const writes = useBookWrites(sociedad)
  const saved = useRef<string | number>(draftId)

  async function post(id: string | number) {
    try {
      await ledgerApi.contabilizar(sociedad, id)
    } catch (error) {
      // Only the answer may have been lost.
      const now = await ledgerApi.asiento(sociedad, id).catch(() => undefined)
      if (now?.estado !== 'contabilizado') throw error
    }
  }

  const save = (form: EntryForm, posting: boolean) =>
    writes.run('save', async () => {
      const { id } = await ledgerApi.guardarAsiento(sociedad, form, saved.current)
      saved.current ??= id
      if (posting) await post(saved.current)
    })

  return { writes, save }
}
