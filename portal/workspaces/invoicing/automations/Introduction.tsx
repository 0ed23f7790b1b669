import { Button } from '#core/ui/Button.tsx'
import { PlusIcon } from '#locale/brivokUiIcons.ts'
import { TitledCard } from '../../shared/page/TitledCard.tsx'
import { Hint } from '../parts/Hint.tsx'

const STEPS = [
  'Recibimos la venta de tu sistema',
  'Comprobamos cliente e importes',
  'Emitimos y enviamos por tu correo',
]

type Props = {
  /** If undefined, the button is disabled. */
  onConnect?: () => void
  /** Whether to highlight the button as the main action of the page: true until a form or a new key is shown. */
  isMainAction: boolean
}

export function Introduction({ onConnect, isMainAction }: Props) {
  return (
    <TitledCard
      title="De tu sistema a la factura"
      description="Conectá tu tienda o sistema para recibir sus ventas, preparar comprobantes y emitirlos con ARCA."
      action={
        <Button variant={isMainAction ? 'dark' : 'outline'} disabled={!onConnect} onClick={onConnect}>
          <PlusIcon />
          Conectar sistema
        </Button>
      }
    >
      <div className="grid gap-3 px-4.5 pt-1 pb-4.5">
        <ol className="grid @3xl:grid-cols-3 gap-2">
          {STEPS.map((step, index) => (
            <li key={step} className="flex items-center gap-2.5 rounded-control bg-soft px-3 py-2.5 text-compact">
              <span className="figures grid size-6 shrink-0 place-items-center rounded-full bg-accent-soft text-accent text-pill">
                {index + 1}
              </span>
              {step}
            </li>
          ))}
        </ol>
        <Hint>
          Elegís cómo emitir y autorizás el envío por Gmail. Si falta algún dato, dejamos el comprobante para revisar.
        </Hint>
      </div>
    </TitledCard>
  )
}
