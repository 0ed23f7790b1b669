import { useEffect, useState } from 'react'
import type { ChatMessage } from '#conversations/messageTypes.ts'
import { MessageList } from './MessageList.tsx'
import { FORMATTED_ANSWER } from './markdown/answer.fixture.ts'
import { answered, answering, asked, step, stepWithDescription, text } from './messages.fixture.ts'

const ignore = () => {}

function Sheet({ messages }: { messages: ChatMessage[] }) {
  const streaming = messages.some((message) => message.role === 'assistant' && message.streaming)
  return (
    <div className="max-w-230 rounded-card bg-sheet p-4 md:px-8">
      <MessageList conversationId="galeria" messages={messages} streaming={streaming} onChoose={ignore} />
    </div>
  )
}

const work = [
  { kind: 'reasoning', text: '', ms: 2200 } as const,
  stepWithDescription('Busqué las facturas impagas', 3100),
  text('Ahora miro qué entró al banco.'),
  stepWithDescription('Leí un extracto del banco', 1200),
  stepWithDescription('Leí un extracto del banco', 1900),
]

export const Conversation = () => (
  <Sheet
    messages={[
      asked('¿Quiénes nos deben facturas vencidas? Hoy quiero llamar a los que más pesan.'),
      answered(...work, text(FORMATTED_ANSWER)),
      asked('Sí, para los cuatro. Que el de Belgrano mencione la promesa.'),
      answering(
        stepWithDescription('Busqué los contactos de 4 clientes'),
        stepWithDescription('Preparé el correo para Corralón Belgrano', 2400),
        {
          kind: 'running',
          name: 'redactar_correo',
          args: { que_hago: 'Preparando el correo para Hotel Mirador del Lago' },
        },
      ),
    ]}
  />
)

export function BeingWritten() {
  const [{ question, answer }] = useState(() => ({ question: asked('¿Quiénes nos deben?'), answer: answering() }))
  const [length, setLength] = useState(0)
  useEffect(() => {
    const timer = setInterval(() => setLength((now) => (now + 24) % (2 * FORMATTED_ANSWER.length)), 150)
    return () => clearInterval(timer)
  }, [])
  const parts = length ? [text(FORMATTED_ANSWER.slice(0, length))] : []
  return <Sheet messages={[question, { ...answer, parts, streaming: length < FORMATTED_ANSWER.length }]} />
}

export const Thinking = () => (
  <Sheet
    messages={[
      asked('Compará estos dos archivos.', {
        attachments: [
          { name: 'Extracto del Banco Galicia de mayo, cuenta corriente.pdf', type: '', size: 1 },
          { name: 'cobranzas.xlsx', type: '', size: 1 },
        ],
      }),
      answering(),
    ]}
  />
)

export const Diagram = () => (
  <Sheet
    messages={[
      answered(
        text(
          '```mermaid\nflowchart LR\n  A[Factura emitida] --> B{¿Pagó?}\n  B -- Sí --> C[Conciliar con el banco]\n  B -- No --> D[Recordatorio]\n```',
        ),
      ),
    ]}
  />
)

export const Results = () => (
  <Sheet
    messages={[
      answered(
        step('consultar_caja', {
          card: 'nota_interna',
          titulo: 'Caja de hoy',
          resumen: 'Hay $ 42.180.300,00 en tres cuentas.',
        }),
        step('validar_lote_borradores', {
          name: 'Abonos de junio',
          abrir: '/',
          total: 1240,
          prepared: 1236,
          issues: 4,
        }),
        step('generar_excel', { nombre: 'vencidas.xlsx', formato: 'xlsx', descarga: '/api/exports/1' }),
        step('conciliar', { abrir: '/' }),
        text('Quedó todo preparado.'),
        step('ofrecer_opciones', { pregunta: '¿Los emito ahora?', opciones: ['Sí', 'Mañana'] }),
      ),
      asked('Mañana'),
      answered(
        text('Necesito un dato más.'),
        step('ofrecer_opciones', { pregunta: '¿A qué hora?', opciones: ['9', '15'] }),
      ),
    ]}
  />
)

export const Trouble = () => (
  <Sheet
    messages={[
      answered({ kind: 'compaction', at: Date.parse('2026-06-02T15:00:00Z') }),
      asked('Leé la lista de precios del proveedor.'),
      answered(
        stepWithDescription('Busqué el sitio del proveedor', 2000),
        step('leer_pagina', { error: 'HTTP 403' }, { ok: false }),
      ),
      asked('Probá de nuevo.'),
      answered(text('Voy a buscar otra'), { kind: 'stopped' }),
      asked('Dejá, te la adjunto.'),
      answered({ kind: 'error', message: '', motivo: 'conexion' }),
    ]}
  />
)
