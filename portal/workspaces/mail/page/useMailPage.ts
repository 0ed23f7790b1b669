import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useMemo, useState } from 'react'
import { joinWithDots } from '#base/text.ts'
import { useElementWidth } from '#base/useElementSize.ts'
import type { MailTemplate } from '#core/api/outgoingMailRecords.ts'
import { useLeaveCheck } from '#kit/fields/useLeaveCheck.ts'
import { useDescribeToAssistant } from '#kit/sections/sectionContext.ts'
import { filterOutgoingMail, type MailView } from '#messages/mailForm.ts'
import { type ComposerStart, isBlankMail, isChanged } from '../composer/composition.ts'
import type { RecoveredMail } from '../composer/recovery.ts'
import { useComposer } from '../composer/useComposer.ts'
import { draftsQuery } from '../queries.ts'
import { useDraftActions } from '../reading/useDraftActions.ts'
import { useMailUrl } from './useMailUrl.ts'

/**
 * The maximum width of the page (not of the window) for showing a single pane. A wider page shows two panes, and opens
 * a mail automatically.
 */
const MAX_SINGLE_PANE_WIDTH = 820

/**
 * The pause after which the first search result is opened. The list is filtered after each key, but opening a mail
 * takes longer.
 */
const TYPING_PAUSE_MS = 250

export const MAIL_TABS = new Map<MailView, string>([
  ['all', 'Todos'],
  ['draft', 'Borradores'],
  ['sent', 'Completados'],
  ['review', 'Por revisar'],
  ['invoicing', 'Facturación'],
  ['prefs', 'Firmas y plantillas'],
])

export function useMailPage() {
  const [view, setView] = useState<MailView>('all')
  const [search, setSearch] = useState('')
  const [typing, setTyping] = useState(false)
  const [measure, width] = useElementWidth()
  const wide = width > MAX_SINGLE_PANE_WIDTH
  const url = useMailUrl()
  const { draftId, isNew, setDraftInUrl } = url

  const { data: drafts } = useQuery(draftsQuery)
  const visibleDrafts = useMemo(() => filterOutgoingMail(drafts ?? [], view, search), [drafts, view, search])

  const composer = useComposer(url)
  const { composition } = composer
  const actions = useDraftActions(url.deselect)
  const busy = composer.saving || actions.sending
  const leave = useLeaveCheck({
    changed: Boolean(composition && isChanged(composition)),
    busy,
    // The message mentions the saved draft, so it is only for mails that have one.
    message: composition?.base && 'El borrador guardado se conserva. Los cambios de esta edición se van a descartar.',
  })

  useDescribeToAssistant('correo', joinWithDots(`Vista: ${view}`, search.trim() && `Búsqueda: "${search.trim()}"`), {
    Vista: MAIL_TABS.get(view),
  })

  const firstId = wide && !draftId && !isNew && !composition && !typing ? visibleDrafts[0]?.id : undefined
  const selectAutomatically = useEffectEvent((id: string) => setDraftInUrl({ draftId: id, replace: true }))
  useEffect(() => {
    if (firstId) selectAutomatically(firstId)
  }, [firstId])

  /**
   * Returns the id of the first draft in a view, or undefined if there is only one pane. Select this draft in the same
   * step as the view or the search, so that the detail pane is never empty.
   */
  const firstDraftIdIn = (chosenView: MailView, text: string) =>
    wide ? filterOutgoingMail(drafts ?? [], chosenView, text)[0]?.id : undefined

  const openFirstMatch = useEffectEvent(() => {
    setTyping(false)
    const first = firstDraftIdIn(view, search)
    if (!composition && !isNew && !busy && first !== draftId) setDraftInUrl({ draftId: first, replace: true })
  })
  // Each key restarts the timer.
  useEffect(() => {
    if (!typing) return
    const timer = setTimeout(openFirstMatch, TYPING_PAUSE_MS)
    return () => clearTimeout(timer)
  }, [typing, search])

  function showDraft(id: string | undefined) {
    setTyping(false)
    composer.close()
    actions.dismiss()
    setDraftInUrl({ draftId: id })
  }

  function openComposer(start: ComposerStart) {
    actions.dismiss()
    composer.open(start)
    if (view === 'invoicing' || view === 'prefs') setView('all')
    setDraftInUrl(start.mode === 'edit' ? { draftId: start.draft.id } : { isNew: true })
  }

  /**
   * Resumes a recovered mail. An empty mail that the page has opened automatically is replaced without confirmation.
   */
  async function resumeMail(mail: RecoveredMail) {
    function resume() {
      actions.dismiss()
      composer.resume(mail)
      setView('all')
      setDraftInUrl(mail.base ? { draftId: mail.base.id } : { isNew: true })
    }
    if (!composition || !isBlankMail(composition, composer.signature)) return leave.ask(resume)
    await leave.bypass(resume)
    return true
  }

  return {
    url,
    measure,
    wide,
    visibleDrafts,
    view,
    search,
    composer,
    actions,
    selectedId: draftId ?? firstId,
    confirmLeaveComposer: leave.ask,
    openDraft: (id?: string) => leave.ask(() => showDraft(id)),
    startComposer: (start: ComposerStart = { mode: 'new' }) => leave.ask(() => openComposer(start)),
    resumeMail,
    applyTemplate: (template: MailTemplate) => leave.ask(() => openComposer({ mode: 'new', template })),
    saveComposition: () => composer.save((id) => leave.bypass(() => showDraft(id))),
    changeView: (next: MailView) =>
      leave.ask(() => {
        setView(next)
        showDraft(firstDraftIdIn(next, search))
      }),
    changeSearch(text: string) {
      setSearch(text)
      if (composition || busy) return
      if (wide) setTyping(true)
      else if (draftId) setDraftInUrl({ replace: true })
    },
  }
}

export type MailPage = ReturnType<typeof useMailPage>
