import { useSearchParams } from 'react-router'
import { ReturnCard } from '#core/public-pages/ReturnCard.tsx'

const CONNECTED = {
  title: 'Gmail conectado',
  description:
    'Ya podés enviar tus comprobantes. Si usás BRIVOK en Windows, volvé a la app: la cuenta aparecerá automáticamente.',
}
const FAILED = {
  title: 'No pudimos conectar Gmail',
  description: 'Volvé a Facturación y conectá tu cuenta nuevamente. Aceptá el permiso para enviar correo.',
}

/** The page to which the browser returns from the authorization at Google. */
export function InvoiceMailReturnPage() {
  const [query] = useSearchParams()
  return <ReturnCard to="/facturacion?tab=settings" {...(query.get('result') === 'ok' ? CONNECTED : FAILED)} />
}
