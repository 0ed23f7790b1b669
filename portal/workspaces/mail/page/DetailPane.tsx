import { useQuery } from '@tanstack/react-query'
import { type Ref, useState } from 'react'
import { isOutage } from '#core/api/errors.ts'
import { ActionButton, Button } from '#core/ui/Button.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { EmptyState, ScreenState } from '#kit/loading/ScreenState.tsx'
import { ArrowLeftIcon, EnvelopeIcon, PlusIcon } from '#locale/brivokUiIcons.ts'
import { mailDraftQuery } from '#messages/mailDraftQuery.ts'
import { MailComposer } from '../composer/MailComposer.tsx'
import { draftsQuery, statusQuery } from '../queries.ts'
import { MailReadingView } from '../reading/MailReadingView.tsx'
import type { MailPage } from './useMailPage.ts'

const OPENING = <EmptyState>Abriendo correo…</EmptyState>

function SelectedDraft({ id, page }: { id: string; page: MailPage }) {
  const { data: status } = useQuery(statusQuery)
  const { data: drafts } = useQuery(draftsQuery)
  // Show the draft from the list until its newest version is fetched.
  const query = useQuery({ ...mailDraftQuery(id), placeholderData: () => drafts?.find((draft) => draft.id === id) })
  /** The text that the user has read. The assistant may change it later, in a line that is out of sight. */
  const [readText, setReadText] = useState<string>()
  if (query.data && query.isFetchedAfterMount && readText === undefined) setReadText(query.data.body)
  return (
    // During a connection problem, keep showing the mail. If the mail no longer exists, hide it.
    <ScreenState query={query} keepsData={isOutage(query.error)} loading={OPENING} retryLabel="Volver a intentar">
      {(draft) => (
        <MailReadingView
          draft={draft}
          hasNewText={readText !== undefined && readText !== draft.body}
          status={status}
          actions={page.actions}
          onCompose={(mode) => page.startComposer({ mode, draft })}
        />
      )}
    </ScreenState>
  )
}

function NoMailOpen({ onWrite }: { onWrite: () => void }) {
  return (
    <div className="grid justify-items-center gap-2 py-16 text-center">
      <span className="mb-2 grid size-12 place-items-center rounded-card bg-soft text-muted">
        <EnvelopeIcon className="size-6" />
      </span>
      <h2 className="text-heading">Un espacio para preparar tus correos</h2>
      <p className="mb-2 max-w-sm text-muted">
        Elegí un mensaje para revisarlo, empezá uno nuevo o pedile al asistente que lo redacte.
      </p>
      <Button onClick={onWrite}>
        <PlusIcon />
        Redactar correo
      </Button>
    </div>
  )
}

function DetailContent({ page }: { page: MailPage }) {
  const { composer, selectedId, url } = page
  const { composition } = composer
  const { isPending } = useQuery(draftsQuery)
  if (composition) {
    return (
      <MailComposer
        composition={composition}
        composer={composer}
        onSave={page.saveComposition}
        onCancel={() => page.openDraft(composition.base?.id)}
      />
    )
  }
  if (selectedId) return <SelectedDraft id={selectedId} page={page} />
  // Show the loading state, because a mail is about to open automatically.
  return isPending || url.isNew ? OPENING : <NoMailOpen onWrite={() => page.startComposer()} />
}

export function DetailPane({ page, ref }: { page: MailPage; ref: Ref<HTMLElement> }) {
  const { composition } = page.composer
  return (
    <section
      ref={ref}
      tabIndex={-1}
      aria-label={composition ? 'Redactar correo' : 'Revisar correo'}
      className="@container/mail min-w-0 @2xl:px-7 px-4 @2xl:py-5 py-4 outline-none"
    >
      {!page.wide && (
        <ActionButton variant="ghost" onClick={() => page.openDraft()} className="mb-3 -ml-2 px-2 print:hidden">
          <ArrowLeftIcon />
          Tus correos
        </ActionButton>
      )}
      <ErrorBoundary key={composition?.key ?? page.selectedId}>
        <DetailContent page={page} />
      </ErrorBoundary>
    </section>
  )
}
