import { useState } from 'react'
import { apiClient } from '#core/api/apiClient.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { Card, CardContent, CardHeader, CardTitle } from '#core/ui/Card.tsx'
import { ActionLine } from '#kit/actions/ActionLine.tsx'
import { useAction } from '#kit/actions/useAction.ts'
import { copyText } from '#kit/actions/useCopy.ts'
import { CheckIcon, CopyIcon, InboxIcon } from '#locale/brivokUiIcons.ts'
import { TranscriptIcon } from '../TranscriptIcon.tsx'

type InboxSetup = { url: string; clave: string }

const formatInboxInstructions = ({ url, clave }: InboxSetup) =>
  [
    `Dirección: ${url}`,
    'Método: POST',
    'Contenido: application/json',
    'Cabeceras: x-brivok-timestamp (milisegundos), x-brivok-firma',
    'Firma: sha256= + HMAC-SHA256 de timestamp + "." + cuerpo exacto, usando la clave de esta entrada.',
    `Cuerpo: ${JSON.stringify({ id: 'referencia-unica', asunto: 'Título', texto: 'Contenido', adjuntos: [] })}`,
    'Cada referencia se recibe una sola vez. Firma válida durante cinco minutos. Los archivos usan el mismo contrato de adjuntos del chat.',
    `Clave: ${clave}`,
  ].join('\n')

const COPY_BUTTONS = [
  { label: 'Copiar dirección', done: 'Dirección copiada', text: ({ url }: InboxSetup) => url },
  { label: 'Copiar clave', done: 'Clave copiada', text: ({ clave }: InboxSetup) => clave },
  { label: 'Copiar instrucciones', done: 'Instrucciones copiadas', text: formatInboxInstructions },
]
type CopyButton = (typeof COPY_BUTTONS)[number]

/**
 * An inbox to which another system can send messages, with buttons that copy its URL and key. The key is fetched for
 * each copy, and is neither rendered nor stored.
 */
export function InboxHookCard({ id, nombre }: { id: string; nombre: string }) {
  const { run, busy, error } = useAction()
  const [copied, setCopied] = useState<CopyButton>()

  async function fetchText(item: CopyButton) {
    const { url, clave } = await apiClient.inboxHookSetup(id)
    if (!url || !clave) throw new Error()
    return item.text({ url, clave })
  }

  async function copy(item: CopyButton) {
    setCopied(undefined)
    if (!(await copyText(fetchText(item)))) throw new Error()
    setCopied(item)
  }

  return (
    <Card lang="es" className="flex flex-col gap-3 p-4">
      <CardHeader className="gap-3">
        <TranscriptIcon>
          <InboxIcon />
        </TranscriptIcon>
        <CardContent>
          <CardTitle>{nombre}</CardTitle>
          <p className="text-muted text-note">
            La entrada está creada. Lo que recibamos queda en tu bandeja para que elijas qué procesar.
          </p>
        </CardContent>
      </CardHeader>
      <p className="text-compact">
        Copiá la dirección y la clave en el sistema que va a enviar los mensajes. La clave no se muestra al asistente.
      </p>
      <div aria-live="polite" className="flex flex-wrap gap-2">
        {COPY_BUTTONS.map((item) => (
          <ActionButton
            key={item.label}
            type="button"
            aria-disabled={busy}
            onClick={() => run(() => copy(item), { fallback: 'No se pudo copiar.' })}
          >
            {item === copied ? <CheckIcon className="text-ok" /> : <CopyIcon />}
            <span>{item === copied ? item.done : item.label}</span>
          </ActionButton>
        ))}
      </div>
      <ActionLine error={error} />
    </Card>
  )
}
