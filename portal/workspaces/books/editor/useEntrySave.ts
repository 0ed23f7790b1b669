import { useRef } from 'react'
import { isDeepEqual } from '#base/threeWayMerge.ts'
import { type EntryForm, ledgerApi } from '#core/api/ledgerApi.ts'
import type { JournalEntry } from '#core/api/ledgerRecords.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { fetchBeforeWriting, useBookWrites } from '../queries.ts'
import { hasChanges, toTypedEntry } from './typedEntry.ts'

const REPLACE_DIALOG = {
  title: 'Este borrador cambió',
  message: 'Alguien guardó otra versión mientras lo editabas. Si seguís, la tuya la reemplaza.',
  confirm: 'Reemplazar',
  danger: true,
}

/** Returns the ids of all drafts with the same date, description and total as this entry. */
async function findMatchingDrafts(sociedad: string, { fecha, glosa, lineas }: EntryForm) {
  const total = lineas.reduce((sum, line) => sum + (line.debeCentavos ?? 0), 0)
  const ids: string[] = []
  for (let pagina = 1, last = 1; pagina <= last; pagina++) {
    const request = ledgerApi.asientos(sociedad, { estado: 'borrador', q: glosa, pagina })
    const { items, paginas } = await fetchBeforeWriting(request)
    const matching = items.filter(
      (entry) => entry.fecha === fecha && entry.glosa === glosa && entry.totalCentavos === total,
    )
    ids.push(...matching.map(({ id }) => id))
    last = paginas
  }
  return ids
}

/**
 * Saves an entry and optionally posts it, which takes two requests. If one fails, the next attempt updates the draft
 * that was already created.
 */
export function useEntrySave(sociedad: string, draft?: JournalEntry) {
  const writes = useBookWrites(sociedad)
  const savedId = useRef<string | number>(draft?.id)

  /**
   * The last new entry that was sent, and the drafts that were identical before. If the response is lost, the new draft
   * is searched in the list, and none of the older ones must be mistaken for it and overwritten.
   */
  const sent = useRef<{ form: EntryForm; older: string[] }>(undefined)

  async function createDraft(form: EntryForm) {
    async function findNewDraft() {
      const matching = await findMatchingDrafts(sociedad, form)
      if (!isDeepEqual(sent.current?.form, form)) sent.current = { form, older: matching }
      const id = matching.find((draftId) => !sent.current?.older.includes(draftId))
      return id ? { id } : undefined
    }
    // If the server was slow, the draft of the previous attempt may have been created after that attempt failed.
    const draft = (await findNewDraft()) ?? (await ledgerApi.guardarAsiento(sociedad, form, undefined, findNewDraft))
    return draft.id
  }

  /**
   * The draft as it was opened, to detect changes by colleagues. Checked only before the first attempt, since
   * afterwards the stored draft may contain what that attempt sent.
   */
  const openedDraft = useRef(draft)
  async function confirmReplace() {
    if (!openedDraft.current) return
    const now = await fetchBeforeWriting(ledgerApi.asiento(sociedad, openedDraft.current.id))
    const changed = hasChanges(toTypedEntry(now), toTypedEntry(openedDraft.current))
    if (changed && !(await confirmDialog(REPLACE_DIALOG)))
      throw new Error('No guardamos nada: el borrador sigue como está.')
    openedDraft.current = undefined
  }

  const save = (form: EntryForm, posting: boolean) =>
    writes.run('save', async () => {
      await confirmReplace()
      if (savedId.current) await ledgerApi.guardarAsiento(sociedad, form, savedId.current)
      else savedId.current = await createDraft(form)
      if (posting) await ledgerApi.contabilizar(sociedad, savedId.current)
    })

  return { writes, save }
}
