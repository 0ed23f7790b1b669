import { useRef } from 'react'
import type { Id } from '#core/api/commonRecords.ts'
import { type EntryForm, ledgerApi } from '#core/api/ledgerApi.ts'
import type { JournalEntry } from '#core/api/ledgerRecords.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { requireBeforeWriting, useBookWrites } from '../queries.ts'
import { hasEntryChanged, toTypedEntry } from './typedEntry.ts'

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
    const { items, paginas } = await requireBeforeWriting(request)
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
export function useSaveEntry(sociedad: string, draft?: JournalEntry) {
  const writes = useBookWrites(sociedad)
  const savedId = useRef<Id>(draft?.id)

  /** Searches for the draft of the last attempt. The server may have created it although the response was lost. */
  const findNewDraft = useRef<() => Promise<{ id: Id } | undefined>>(undefined)

  async function createDraft(form: EntryForm) {
    // Remember older identical drafts, so that none of them is mistaken for the new one and overwritten.
    const older = await findMatchingDrafts(sociedad, form)
    findNewDraft.current = async () => {
      const id = (await findMatchingDrafts(sociedad, form)).find((draftId) => !older.includes(draftId))
      return id ? { id } : undefined
    }
    return (await ledgerApi.guardarAsiento(sociedad, form, undefined, findNewDraft.current)).id
  }

  /**
   * The draft as the user opened it, to detect changes by colleagues before the first save. After that, the stored
   * draft may contain the user's own changes.
   */
  const openedDraft = useRef(draft)
  async function confirmReplace() {
    if (!openedDraft.current) return
    const now = await requireBeforeWriting(ledgerApi.asiento(sociedad, openedDraft.current.id))
    const changed = hasEntryChanged(toTypedEntry(now), toTypedEntry(openedDraft.current))
    if (changed && !(await confirmDialog(REPLACE_DIALOG)))
      throw new Error('No guardamos nada: el borrador sigue como está.')
    openedDraft.current = undefined
  }

  async function send(form: EntryForm, posting: boolean) {
    await confirmReplace()
    savedId.current ??= (await findNewDraft.current?.())?.id
    if (savedId.current) await ledgerApi.guardarAsiento(sociedad, form, savedId.current)
    else savedId.current = await createDraft(form)
    if (posting) await ledgerApi.contabilizar(sociedad, savedId.current)
  }
  const save = (form: EntryForm, posting: boolean) =>
    writes.run('save', () => send(form, posting), undefined, undefined, { safeToRepeat: true })

  return { writes, save }
}
