import { useEffect, useState } from 'react'
import type { ChatMessage } from '#conversations/messageTypes.ts'
import { MessageList } from './MessageList.tsx'
import { FORMATTED_ANSWER } from './markdown/answer.fixture.ts'
import { describedStep, finishedAnswer, streamingAnswer, textPart, toolStep, userMessage } from './messages.fixture.ts'

const doNothing = () => {}

function Sheet({ messages }: { messages: ChatMessage[] }) {
  const streaming = messages.some((message) => message.role === 'assistant' && message.streaming)
  return (
    <div className="max-w-230 rounded-card bg-sheet p-4 md:px-8">
      <MessageList conversationId="galeria" messages={messages} streaming={streaming} onChoose={doNothing} />
    </div>
  )
}

const work = [
  { kind: 'reasoning', text: '', ms: 2200 } as const,
  describedStep('Busqué las facturas impagas', 3100),
  textPart('Ahora miro qué entró al banco.'),
  describedStep('Leí un extracto del banco', 1200),
  describedStep('Leí un extracto del banco', 1900),
]

export const Conversation = () => (
  <Sheet
    messages={[
      userMessage('¿Quiénes nos deben facturas vencidas? Hoy quiero llamar a los que más pesan.'),
      finishedAnswer(...work, textPart(FORMATTED_ANSWER)),
      userMessage('Sí, para los cuatro. Que el de Belgrano mencione la promesa.'),
      streamingAnswer(
        describedStep('Busqué los contactos de 4 clientes'),
        describedStep('Preparé el correo para Corralón Belgrano', 2400),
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
  const [{ question, answer }] = useState(() => ({
    question: userMessage('¿Quiénes nos deben?'),
    answer: streamingAnswer(),
  }))
  const [length, setLength] = useState(0)
  useEffect(() => {
    const timer = setInterval(() => setLength((now) => (now + 24) % (2 * FORMATTED_ANSWER.length)), 150)
    return () => clearInterval(timer)
  }, [])
  const parts = length ? [textPart(FORMATTED_ANSWER.slice(0, length))] : []
  return <Sheet messages={[question, { ...answer, parts, streaming: length < FORMATTED_ANSWER.length }]} />
}

export const Thinking = () => (
  <Sheet
    messages={[
      userMessage('Compará estos dos archivos.', {
        attachments: [
          { name: 'Extracto del Banco Galicia de mayo, cuenta corriente.pdf', type: '', size: 1 },
          { name: 'cobranzas.xlsx', type: '', size: 1 },
        ],
      }),
      streamingAnswer(),
    ]}
  />
)

export const Diagram = () => (
  <Sheet
    messages={[
      finishedAnswer(
        textPart(
          '```mermaid\nflowchart LR\n  A[Factura emitida] --> B{¿Pagó?}\n  B -- Sí --> C[Conciliar con el banco]\n  B -- No --> D[Recordatorio]\n```',
        ),
      ),
    ]}
  />
)

export const Results = () => (
  <Sheet
    messages={[
      finishedAnswer(
        toolStep('consultar_caja', {
          card: 'nota_interna',
          titulo: 'Caja de hoy',
          resumen: 'Hay $ 42.180.300,00 en tres cuentas.',
        }),
        toolStep('validar_lote_borradores', {
          name: 'Abonos de junio',
          abrir: '/',
          total: 1240,
          prepared: 1236,
          issues: 4,
        }),
        toolStep('generar_excel', { nombre: 'vencidas.xlsx', formato: 'xlsx', descarga: '/api/exports/1' }),
        toolStep('conciliar', { abrir: '/' }),
        textPart('Quedó todo preparado.'),
        toolStep('ofrecer_opciones', { pregunta: '¿Los emito ahora?', opciones: ['Sí', 'Mañana'] }),
      ),
      userMessage('Mañana'),
      finishedAnswer(
        textPart('Necesito un dato más.'),
        toolStep('ofrecer_opciones', { pregunta: '¿A qué hora?', opciones: ['9', '15'] }),
      ),
    ]}
  />
)

export const Trouble = () => (
  <Sheet
    messages={[
      finishedAnswer({ kind: 'compaction', at: Date.parse('2026-06-02T15:00:00Z') }),
      userMessage('Leé la lista de precios del proveedor.'),
      finishedAnswer(
        describedStep('Busqué el sitio del proveedor', 2000),
        toolStep('leer_pagina', { error: 'HTTP 403' }, { ok: false }),
      ),
      userMessage('Probá de nuevo.'),
      finishedAnswer(textPart('Voy a buscar otra'), { kind: 'stopped' }),
      userMessage('Dejá, te la adjunto.'),
      finishedAnswer({ kind: 'error', message: '', motivo: 'conexion' }),
    ]}
  />
)
