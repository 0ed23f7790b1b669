import { useSearchParams } from 'react-router'
import { ReturnCard } from '#core/public-pages/ReturnCard.tsx'

const CONNECTED = {
  title: 'Mercado Libre conectado',
  description:
    'Ya estamos preparando la actualización de tus pedidos. Si usás BRIVOK en Windows, volvé a la app: tu cuenta aparecerá automáticamente.',
}
const FAILED = {
  title: 'No pudimos conectar Mercado Libre',
  description: 'Volvé a Ventas online e intentá conectar la cuenta titular nuevamente.',
}

export function CommerceReturnPage() {
  const [query] = useSearchParams()
  return <ReturnCard to="/facturacion?tab=online" {...(query.get('result') === 'ok' ? CONNECTED : FAILED)} />
}
