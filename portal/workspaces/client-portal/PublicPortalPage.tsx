import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useParams } from 'react-router'
import { hasStatus, isOutage } from '#core/api/errors.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { InlineAction } from '#kit/actions/InlineAction.tsx'
import { ConfirmDialogHost } from '#kit/dialogs/ConfirmDialogHost.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { overrideUserLanguage } from '#locale/language.ts'
import { AccountHeader } from './public/AccountHeader.tsx'
import { PaymentMeansCard } from './public/PaymentMeansCard.tsx'
import { LinkUnavailableMessage, PortalLoadingMessage, PortalOutageMessage } from './public/PortalUnavailable.tsx'
import { portalViewQuery } from './public/queries.ts'
import { StatementCard } from './public/StatementCard.tsx'
import { SubmissionCard } from './public/SubmissionCard.tsx'

/**
 * Returns whether the server rejected the token. An outage, a "try again later" or the sign-in page of a hotel's Wi-Fi
 * does not mean that the link is invalid.
 */
const isTokenRejected = (error: Error) => !isOutage(error) && !hasStatus(error, 408, 429)

function Account({ token }: { token: string }) {
  const { data: view, error, isFetching, refetch } = useQuery(portalViewQuery(token))

  if (!token || (error && isTokenRejected(error))) return <LinkUnavailableMessage />
  if (!view) return error && !isFetching ? <PortalOutageMessage onRetry={refetch} /> : <PortalLoadingMessage />

  const outdatedWarning = error && (
    <>
      No pudimos actualizar tu cuenta: estos son los datos de la última consulta.
      <InlineAction onClick={refetch} />
    </>
  )
  return (
    <>
      <AccountHeader view={view} />
      <PaymentMeansCard {...view} />
      <ErrorBoundary>
        <StatementCard lines={view.comprobantes} />
      </ErrorBoundary>
      <ErrorBoundary>
        <SubmissionCard token={token} view={view} />
      </ErrorBoundary>
      <ActionLine error={outdatedWarning} className="sticky bottom-3 z-10" />
    </>
  )
}

export function PublicPortalPage() {
  const { token = '' } = useParams()
  // Set the language, because shared components must be in Spanish like the rest of the page.
  useEffect(() => overrideUserLanguage('es'), [])
  return (
    <main lang="es" className="min-h-dvh bg-page">
      <div className="mx-auto flex min-h-dvh max-w-200 flex-col gap-3 p-3 sm:gap-4 sm:px-6 sm:py-10">
        <Account key={token} token={token} />
        <ConfirmDialogHost />
      </div>
    </main>
  )
}
