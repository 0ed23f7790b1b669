import { useSearchParams } from 'react-router'
import { ReturnCard } from '#core/public-pages/ReturnCard.tsx'
import { FigmaMark } from './FigmaMark.tsx'

const CONNECTED = {
  title: 'Figma está conectado',
  description:
    'Volvé a BRIVOK y agregá el diseño que querés usar en Conexiones. Si estás en la app de Windows, podés cerrar esta pestaña.',
}
const FAILED = {
  title: 'No pudimos conectar Figma',
  description: 'Volvé a Conexiones en BRIVOK e intentá nuevamente desde la misma cuenta.',
}

export function FigmaReturnPage() {
  const [query] = useSearchParams()
  return <ReturnCard to="/" mark={<FigmaMark />} {...(query.get('result') === 'ok' ? CONNECTED : FAILED)} />
}
