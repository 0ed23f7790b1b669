import { useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { announceToScreenReaders } from '#base/announceToScreenReaders.ts'
import { useRestoreFocusAfterBusy } from '#base/lostFocus.ts'
import { returnFocusToComposer } from '#conversations/composerBus.ts'
import { setSectionChat } from '#conversations/sectionChats.ts'
import { useCan } from '#core/access.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { SectionFilters, SectionRecord } from '#core/api/boardRecords.ts'
import { ActionButton, IconButton } from '#core/ui/Button.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { EmptyState, FailedState } from '#kit/loading/ScreenState.tsx'
import { confirmSectionDeletion } from '#kit/sections/confirmSectionDeletion.ts'
import { useSection } from '#kit/sections/useSection.ts'
import { ArrowUpRightIcon, CheckIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { boardTexts } from '#locale/texts/board.ts'
import { canvasTexts } from '#locale/texts/canvas.ts'
import { useTexts } from '#locale/translate.ts'
import { getSectionTabs, widgetsVisibleInTab } from '#widgets/sectionTabs.ts'
import { TabbedWidgets, TabStrip } from '#widgets/TabbedWidgets.tsx'

const NO_FILTERS: SectionFilters = {}

function CanvasHeader({ section, cid, onDeleted }: { section: SectionRecord; cid?: string; onDeleted: () => void }) {
  const { id, titulo, resumen, canvas } = section
  const t = useTexts(canvasTexts, boardTexts)
  const navigate = useNavigate()
  const can = useCan()
  const action = useAction()
  const [inMenu, setInMenu] = useState(false)
  const openButton = useRef<HTMLButtonElement>(null)
  useRestoreFocusAfterBusy(action.busy, openButton)

  function open() {
    if (cid) setSectionChat(id, cid)
    void navigate(`/s/${encodeURIComponent(id)}`)
  }
  const addToMenu = () =>
    action.run(() => apiClient.fijarCanvas(id).then(() => setInMenu(true)), { refresh: ['board'] })
  async function remove() {
    if (!(await confirmSectionDeletion(titulo))) return
    await action.run(() => apiClient.deleteSection(id).then(onDeleted), { refresh: ['board'] })
  }

  return (
    <>
      <div className="flex flex-wrap items-start gap-x-3 gap-y-1.5 pl-1">
        <div className="wrap-anywhere min-w-0 flex-1 basis-56 pt-1">
          <h2 className="font-semibold text-card">{titulo}</h2>
          {resumen && <p className="text-muted text-note">{resumen}</p>}
        </div>
        <div className="flex flex-wrap items-center gap-0.5 *:hover:bg-hover print:hidden">
          <ActionButton ref={openButton} variant="ghost" onClick={open}>
            {t('canvas.abrir')}
            <ArrowUpRightIcon />
          </ActionButton>
          {canvas && !inMenu && (
            <ActionButton variant="ghost" disabled={action.busy} onClick={addToMenu}>
              {t('canvas.fijar')}
            </ActionButton>
          )}
          {canvas && inMenu && (
            <span role="status" className="pointer-events-none flex items-center gap-1.5 px-3 text-compact text-ok">
              <CheckIcon className="size-4" />
              <span ref={announceToScreenReaders}>{t('canvas.fijado')}</span>
            </span>
          )}
          {can('editar_tablero') && (
            <IconButton label={`${t('board.delete_sec')} ${titulo}`} disabled={action.busy} onClick={remove}>
              <TrashIcon />
            </IconButton>
          )}
        </div>
      </div>
      <ActionLine error={action.error} />
    </>
  )
}

function CanvasWidgets({ section: { titulo, widgets } }: { section: SectionRecord }) {
  const t = useTexts(boardTexts)
  const [chosenTab, setChosenTab] = useState<string>()
  const { tabs, tab } = getSectionTabs(widgets, chosenTab)
  if (!widgets.length) return <EmptyState>{t('board.empty')}</EmptyState>
  const card = { sectionTitle: titulo, count: widgets.length, filtros: NO_FILTERS }
  return (
    <>
      {tabs.length > 0 && <TabStrip title={titulo} tabs={tabs} tab={tab} onChange={setChosenTab} />}
      <TabbedWidgets {...card} widgets={widgetsVisibleInTab(widgets, tab)} tab={tab} />
    </>
  )
}

/** A section that the agent has created for one question, shown live inside the answer. */
export function CanvasCard({ id, cid }: { id: string; cid?: string }) {
  const t = useTexts(canvasTexts)
  const found = useSection(id)
  const [deleted, setDeleted] = useState(false)
  function hideDeletedCanvas() {
    setDeleted(true)
    if (cid) returnFocusToComposer(cid)
  }
  if (deleted) return null
  if (found.state === 'failed') {
    return <FailedState error={found.error} onRetry={found.retry} className="rounded-card bg-page" />
  }
  if (found.state !== 'found') {
    return (
      <p role="status" className="text-compact text-muted">
        {t(found.state === 'loading' ? 'canvas.cargando' : 'canvas.ya_no_esta')}
      </p>
    )
  }
  return (
    <div className="flex min-w-0 flex-col gap-3 rounded-dialog bg-page p-3 text-body sm:p-4 dark:border">
      <CanvasHeader section={found.section} cid={cid} onDeleted={hideDeletedCanvas} />
      <CanvasWidgets section={found.section} />
    </div>
  )
}
