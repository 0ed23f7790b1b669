import { useQuery } from '@tanstack/react-query'
import { type FormEvent, useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import type { EditedAnnouncement } from '#core/api/systemRecords.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { Field } from '#kit/fields/Field.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { NotificationsIcon } from '#locale/brivokUiIcons.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { CardReading } from '../CardReading.tsx'
import { announcementsQuery } from '../systemQueries.ts'
import { AnnouncementFields } from './AnnouncementFields.tsx'
import { ANNOUNCEMENT_DRAFTS } from './announcementDrafts.ts'

const AnnouncementDialog = lazyComponent(() => import('#frame/intro/AnnouncementDialog.tsx'), 'AnnouncementDialog')

export function AnnouncementEditor() {
  const list = useQuery(announcementsQuery)
  const action = useAction()
  const [form, setForm] = useState<EditedAnnouncement>(ANNOUNCEMENT_DRAFTS[0])
  const [opened, setOpened] = useState(form)
  const [openings, setOpenings] = useState(0)
  const [previewing, setPreviewing] = useState(false)
  const known = list.data ?? []
  // One that was just saved is offered even while the list lacks it, or the form would pass for a new one.
  const saved = !form.id || known.some(({ id }) => id === form.id) ? known : [...known, form]

  // The answer of a running save would give its id to the announcement opened meanwhile, so `busy` refuses.
  const leaving = useLeaveCheck({
    changed: JSON.stringify({ ...form, id: opened.id }) !== JSON.stringify(opened),
    busy: action.busy,
  })

  const open = (announcement: EditedAnnouncement) =>
    leaving.ask(() => {
      setForm(announcement)
      setOpened(announcement)
      setOpenings(openings + 1)
      action.dismiss()
    })

  function choose(chosen: string) {
    const announcement = saved.find(({ id }) => id === chosen)
    if (announcement) return void open(announcement)
    // A new one begins from the text that stands there.
    if (action.busy) return
    setForm({ ...form, id: '' })
    action.dismiss()
  }

  function save(event: FormEvent) {
    event.preventDefault()
    async function send() {
      const stored = await apiClient.saveAnnouncement(form)
      setForm((now) => (now === form ? stored : { ...now, id: stored.id }))
      setOpened(stored)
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
        {ANNOUNCEMENT_DRAFTS.map((draft, place) => (
          <ActionButton key={draft.title} title={draft.title} aria-disabled={action.busy} onClick={() => open(draft)}>
            Ejemplo {place + 1}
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
      <CardReading query={list} failed="No pudimos cargar los anuncios guardados.">
        {() => null}
      </CardReading>
      <form onSubmit={save} className="grid grid-cols-1 gap-3 border-line border-t pt-4">
        <AnnouncementFields key={openings} form={form} change={(fields) => setForm((now) => ({ ...now, ...fields }))} />
        <div className="flex flex-wrap gap-2 pt-1">
          <Button onClick={() => setPreviewing(true)}>Vista previa</Button>
          <Button type="submit" variant="dark" aria-disabled={action.busy}>
            Guardar anuncio
          </Button>
        </div>
      </form>
      <ActionLine error={action.error} notice={action.notice} />
      {previewing && (
        <ErrorBoundary>
          <AnnouncementDialog preview announcement={form} onClose={() => setPreviewing(false)} />
        </ErrorBoundary>
      )}
    </PaneCard>
  )
}
