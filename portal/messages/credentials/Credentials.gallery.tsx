import { Card } from '#core/ui/Card.tsx'
import { finishedAnswer, toolStep } from '../messages.fixture.ts'
import { BANK_REQUEST, CERTIFICATE, FILE_SERVER } from './credentials.fixture.ts'
import { InboxHookCard } from './InboxHookCard.tsx'
import { SecureConnectionDock } from './SecureConnectionDock.tsx'
import { SecureConnectionForm } from './SecureConnectionForm.tsx'
import { WorkerRequestCard } from './WorkerRequestCard.tsx'

const REQUESTS = [
  BANK_REQUEST,
  { nombre: 'Liquidaciones de la Cooperativa de Crédito del Litoral Limitada', estado: 'faltan_datos', acceso: 'ftp' },
  { ...BANK_REQUEST, estado: 'lista_para_construir', conexion_cargada: true, faltantes: [] },
  { nombre: 'Correo', tipo: 'mail', estado: 'cancelada', correo: true },
]

export const Requests = () => (
  <div className="flex flex-col gap-3">
    {REQUESTS.map((r, index) => (
      <WorkerRequestCard key={index} r={r} cid="galeria" />
    ))}
  </div>
)

export const PendingConnection = () => (
  <SecureConnectionDock
    messages={[finishedAnswer(toolStep('conexion', { card: 'conexion_segura', id: 's1', estado: 'pendiente' }))]}
    streaming={false}
  />
)

const KEY = { key: 'llave', label: 'Llave privada', textarea: true, hint: 'Si el servidor no usa clave.' }

export const EveryField = () => (
  <Card className="max-w-140 overflow-hidden">
    <SecureConnectionForm connection={{ ...FILE_SERVER, campos: [...(FILE_SERVER.campos ?? []), KEY, CERTIFICATE] }} />
  </Card>
)

export const Saved = () => (
  <Card className="max-w-140 overflow-hidden">
    <SecureConnectionForm connection={{ ...FILE_SERVER, estado: 'guardada' }} cid="galeria" />
  </Card>
)

export const InboxHook = () => <InboxHookCard id="e1" nombre="Pedidos de la tienda" />
