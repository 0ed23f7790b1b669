import { useQuery } from '@tanstack/react-query'
import { type FormEvent, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { createRowFetcher } from '#core/api/concurrentChanges.ts'
import type { EditedAnnouncement } from '#core/api/systemRecords.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { NotificationsIcon } from '#locale/brivokUiIcons.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { CardQueryState } from '../CardQueryState.tsx'
import { announcementsQuery } from '../systemQueries.ts'
import { AnnouncementFields } from './AnnouncementFields.tsx'
import { ANNOUNCEMENT_DRAFTS } from './announcementDrafts.ts'

const AnnouncementDialog = lazyComponent(() => import('#frame/intro/AnnouncementDialog.tsx'), 'AnnouncementDialog')

export function AnnouncementEditor() {
  const list = useQuery(announcementsQuery)
  const action = useAction()
  // Pass `busy`, so that the user cannot open another announcement during a save. When the save ends, this form gets
  // the id of the saved announcement.
  const draft = useDraft<EditedAnnouncement>(ANNOUNCEMENT_DRAFTS[0], { busy: action.busy })
  const form = draft.values
  const [formVersion, setFormVersion] = useState(0)
  const [previewing, setPreviewing] = useState(false)
  const known = list.data ?? []
  // If the announcement was just saved, the fetched list may lack it. Add it, or the select would show "Nuevo anuncio".
  const saved = !form.id || known.some(({ id }) => id === form.id) ? known : [...known, form]

  const open = (announcement: EditedAnnouncement) =>
    draft.leave.ask(() => {
      draft.fill(announcement)
      setFormVersion(formVersion + 1)
      action.dismiss()
    })

  function choose(chosen: string) {
    const announcement = saved.find(({ id }) => id === chosen)
    // Ignore the option "Nuevo anuncio". To start a new announcement, the user clicks one of the examples.
    if (announcement) void open(announcement)
  }

  /** Fetches the stored announcement. Resolves to undefined if the list fails to load, so that saving still works. */
  const fetchStored = async () =>
    createRowFetcher(form.id, async () => (await apiClient.systemAnnouncements()).announcements)().catch(
      () => undefined,
    )

  function save(event: FormEvent) {
    event.preventDefault()
    async function send() {
      const stored = await apiClient.saveAnnouncement(await draft.mergeWithNewest(fetchStored))
      draft.restart(stored)
      // A colleague changed the dates, so remount the fields that show them.
      if (stored.starts !== form.starts || stored.ends !== form.ends) setFormVersion(formVersion + 1)
    }
    const notice = form.published ? 'Anuncio publicado' : 'Borrador guardado'
    void action.run(send, { notice, refresh: ['system-announcements'] })
  }

  return (
    <PaneCard
      mark={<NotificationsIcon />}
      title="Anuncios del equipo"
      description="Mensajes breves con un ejemplo y un acceso directo. Cada persona los ve una sola vez."
    >
      <div className="flex flex-wrap gap-2">
        {ANNOUNCEMENT_DRAFTS.map((draft, index) => (
          <ActionButton key={draft.title} title={draft.title} aria-disabled={action.busy} onClick={() => open(draft)}>
            Ejemplo {index + 1}
          </ActionButton>
        ))}
      </div>
      <Field label="Anuncio guardado">
        <Select value={form.id} busy={action.busy} onChange={({ target }) => choose(target.value)}>
          <option value="">Nuevo anuncio</option>
          {saved.map(({ id, title, published }) => (
            <option key={id} value={id}>{`${title} · ${published ? 'Publicado' : 'Borrador'}`}</option>
          ))}
        </Select>
      </Field>
      <CardQueryState query={list} failed="No pudimos cargar los anuncios guardados.">
        {() => null}
      </CardQueryState>
      <form onSubmit={save} className="grid grid-cols-1 gap-3 border-line border-t pt-4">
        <AnnouncementFields key={formVersion} form={form} change={draft.change} />
        <div className="flex flex-wrap gap-2 pt-1">
          <Button onClick={() => setPreviewing(true)}>Vista previa</Button>
          <Button type="submit" variant="dark" aria-disabled={action.busy}>
            Guardar anuncio
          </Button>
        </div>
      </form>
      <ActionLine error={action.error} notice={action.notice} scrollIntoView />
      {previewing && (
        <ErrorBoundary>
          <AnnouncementDialog preview announcement={form} onClose={() => setPreviewing(false)} />
        </ErrorBoundary>
      )}
    </PaneCard>
  )
}
