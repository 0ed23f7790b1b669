import { useRef } from 'react'
import { type EntryForm, ledgerApi } from '#core/api/ledgerApi.ts'
import type { JournalEntry } from '#core/api/ledgerRecords.ts'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { fetchBeforeWriting, useBookWrites } from '../queries.ts'
import { hasChanges, startEntry } from './typedEntry.ts'

const REPLACING = {
  title: 'Este borrador cambió',
  message: 'Alguien lo guardó mientras lo editabas. Si seguís, lo tuyo reemplaza lo que guardó.',
  confirm: 'Reemplazar',
  danger: true,
}

/** The ids of the drafts that have this entry's date, concept and total. */
async function findMatchingDrafts(sociedad: string, { fecha, glosa, lineas }: EntryForm) {
  const total = lineas.reduce((sum, line) => sum + (line.debeCentavos ?? 0), 0)
  const ids: string[] = []
  for (let pagina = 1, last = 1; pagina <= last; pagina++) {
    const request = ledgerApi.asientos(sociedad, { estado: 'borrador', q: glosa, pagina })
    const { items, paginas } = await fetchBeforeWriting(request)
    const matching = items.filter((one) => one.fecha === fecha && one.glosa === glosa && one.totalCentavos === total)
    ids.push(...matching.map(({ id }) => id))
    last = paginas
  }
  return ids
}

/** Saving and posting are two requests. Whichever fails, the next try changes the draft that was made, if one was. */
export function useEntrySave(sociedad: string, draft?: JournalEntry) {
  const writes = useBookWrites(sociedad)
  const savedId = useRef<string | number>(draft?.id)

  async function create(form: EntryForm) {
    // Should the answer be lost, an older draft that reads the same must not be taken for this one and overwritten.
    const older = await findMatchingDrafts(sociedad, form)
    async function findNew() {
      const id = (await findMatchingDrafts(sociedad, form)).find((one) => !older.includes(one))
      return id ? { id } : undefined
    }
    return (await ledgerApi.guardarAsiento(sociedad, form, undefined, findNew)).id
  }

  /** Only before the first try: after it, the draft may hold what that one sent. */
  const openedDraft = useRef(draft)
  async function confirmReplace() {
    if (!openedDraft.current) return
    const now = await fetchBeforeWriting(ledgerApi.asiento(sociedad, openedDraft.current.id))
    const changed = hasChanges(startEntry(now), startEntry(openedDraft.current))
    if (changed && !(await confirmDialog(REPLACING))) throw new Error('No guardamos nada: el borrador sigue como está.')
    openedDraft.current = undefined
  }

  const save = (form: EntryForm, posting: boolean) =>
    writes.run('save', async () => {
      await confirmReplace()
      if (savedId.current) await ledgerApi.guardarAsiento(sociedad, form, savedId.current)
      else savedId.current = await create(form)
      if (posting) await ledgerApi.contabilizar(sociedad, savedId.current)
    })

  return { writes, save }
}
