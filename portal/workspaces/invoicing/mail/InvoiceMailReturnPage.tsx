import { Link, useSearchParams } from 'react-router'
import { AUTH_SUBMIT_CLASS } from '#core/account/shell/authClasses.ts'
import { LoneCard } from '#core/public-pages/LoneCard.tsx'

/** Where the browser ends after Google's authorisation page. */
export function InvoiceMailReturnPage() {
  const connected = useSearchParams()[0].get('result') === 'ok'
  return (
    <div lang="es">
      <LoneCard
        title={connected ? 'Gmail conectado' : 'No pudimos conectar Gmail'}
        description={
          connected
            ? 'Ya podés enviar tus comprobantes. Si usás BRIVOK en Windows, volvé a la app: la cuenta aparecerá automáticamente.'
            : 'Volvé a Facturación y conectá tu cuenta nuevamente. Aceptá el permiso para enviar correo.'
        }
      >
        <Link to="/facturacion?tab=settings" className={AUTH_SUBMIT_CLASS}>
          Volver a BRIVOK
        </Link>
      </LoneCard>
    </div>
  )
}
