/*
 * Shows the service email settings when they have loaded, and below them the setup of a Google
 * client if one is needed. The hook is called once here and its result handed down, so the card
 * and the form work on the same draft and action.
 */
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { ErrorBoundary } from '#kit/loading/ErrorBoundary.tsx'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { EnvelopeIcon } from '#locale/brivokUiIcons.ts'
import { PaneCard } from '../../parts/PaneCard.tsx'
import { PaneRowsSkeleton } from '../../parts/PaneRows.tsx'
import { CardQueryState } from '../CardQueryState.tsx'
import { ServiceEmailForm } from './ServiceEmailForm.tsx'
import { useServiceEmail } from './useServiceEmail.ts'

/**
 * The import runs when the component is first needed, so the invoicing code isn't loaded with this
 * card.
 */
const GooglePlatform = lazyComponent(() => import('#workspaces/invoicing/mail/GooglePlatform.tsx'), 'GooglePlatform')

export function ServiceEmailCard() {
  const mail = useServiceEmail()
  const { edited, action } = mail
  // The Google card follows the provider chosen in the draft, even before saving. Comparing with
  // `false` keeps it hidden while availability is still unknown.
  return (
    <>
      <PaneCard
        mark={<EnvelopeIcon />}
        title="Correos de bienvenida y acceso"
        description="El remitente que usa BRIVOK AI para confirmar cuentas, recuperar el acceso y acompañar a quienes se registran."
      >
        <CardQueryState
          query={mail.stored}
          loading={<PaneRowsSkeleton rows={4} label="Consultando la configuración…" />}
          failed="No pudimos consultar los correos."
        >
          {(stored) => <ServiceEmailForm mail={mail} settings={edited ?? stored} />}
        </CardQueryState>
        <ActionLine error={action.error} notice={action.notice} scrollIntoView />
      </PaneCard>
      {edited?.provider === 'google' && mail.google.data?.available === false && (
        <ErrorBoundary loading={<PaneRowsSkeleton />}>
          <GooglePlatform />
        </ErrorBoundary>
      )}
    </>
  )
}
