import { Card } from '#core/ui/Card.tsx'
import { SearchBox } from '#kit/fields/SearchBox.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { KeepMounted } from '#kit/page/KeepMounted.tsx'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { InvoiceFeed } from '../list/InvoiceFeed.tsx'
import { SignatureTemplatesPanel } from '../templates/SignatureTemplatesPanel.tsx'
import { MailPanes } from './MailPanes.tsx'
import { useMailCounts } from './useMailCounts.ts'
import { MAIL_TABS, type MailPage } from './useMailPage.ts'

export function MailShell({ page }: { page: MailPage }) {
  const { view, search } = page
  const counts = useMailCounts()
  const writing = Boolean(page.composer.composition)
  const shown = writing ? 'all' : view
  const showsPanes = shown !== 'prefs' && shown !== 'invoicing'
  // While a mail is being read, do not clip the card to its rounded corners. The attachments have rounded clips too,
  // and nested rounded clips slow down the rendering.
  const reading = showsPanes && !writing
  return (
    <Card className={reading ? undefined : 'overflow-clip'}>
      <div
        hidden={writing && !page.wide}
        className="flex @4xl:flex-row flex-col @4xl:items-center gap-x-4 gap-y-2.5 border-b px-3 py-2.5 print:hidden"
      >
        <ViewTabs
          label="Mostrar correos"
          overflow="scroll"
          idBase="mail"
          items={[...MAIL_TABS].map(([value, label]) => ({ value, label, count: counts[value] ?? undefined }))}
          value={view}
          onChange={page.changeView}
        />
        <SearchBox
          label="Buscar correos"
          placeholder="Buscar asunto o destinatario…"
          value={search}
          onChange={page.changeSearch}
          className="@4xl:w-64 shrink-0"
        />
      </div>
      <div role="tabpanel" id="mail-panel" aria-labelledby={`mail-tab-${view}`} className="overflow-clip">
        <KeepMounted visible={shown === 'prefs'}>
          <ErrorBoundary>
            <SignatureTemplatesPanel onUseTemplate={page.applyTemplate} />
          </ErrorBoundary>
        </KeepMounted>
        {shown === 'invoicing' && (
          <ErrorBoundary>
            <InvoiceFeed search={search} />
          </ErrorBoundary>
        )}
        {showsPanes && <MailPanes page={page} />}
      </div>
    </Card>
  )
}
