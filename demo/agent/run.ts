// A run sends one answer, event by event. It continues even if no page is connected. A page that connects later
// receives all events from the start.
import { EventEmitter, once } from 'node:events'
import { setImmediate as nextTick, setTimeout as sleep } from 'node:timers/promises'
import type { ChatStreamEvent } from '#core/chat/streamEvents.ts'
import type { ScriptContext, Step } from './script.ts'
import { playTurn, type TurnEvent } from './turn.ts'

export type Run = {
  /**
   * Returns a stream of all events, from the first one on. The `sender` is the page that sent the message: a `cut` step
   * ends only the sender's stream.
   */
  streamEvents(listener: 'sender' | 'latecomer'): Response
  /** Resolves when the conversation can take another message. */
  stop(): Promise<void>
  release(): void
  ended: Promise<void>
}

const encodeEvent = (event: ChatStreamEvent) => new TextEncoder().encode(`data: ${JSON.stringify(event)}\n\n`)

export function startAnswerRun(context: ScriptContext, steps: Iterable<Step>): Run {
  const { demo, conversation, session } = context
  const sentEvents: Array<ChatStreamEvent | { type: 'cut' }> = []
  const emitter = new EventEmitter<{ changed: []; released: [] }>().setMaxListeners(0)
  const stopping = new AbortController()
  const stop = () => stopping.abort()
  let hasEnded = false
  let listeners = 0

  function sendEvent(event: (typeof sentEvents)[number]) {
    sentEvents.push(event)
    emitter.emit('changed')
  }

  async function play(events: Iterable<TurnEvent>) {
    const { signal } = stopping
    for (const event of events) {
      if (event.type === 'hold') await once(emitter, 'released', { signal })
      else if (event.type !== 'wait') sendEvent(event)
      else if (demo.pace) await sleep(event.ms * demo.pace, undefined, { signal })
      else await nextTick(undefined, { signal })
    }
  }

  function end() {
    hasEnded = true
    conversation.run = undefined
    demo.events.off('close', stop)
    // Notify colleagues who may have a shared conversation open. Notify the sender only if no page received the answer.
    if ((!listeners || conversation.shared) && !stopping.signal.aborted) {
      const notice = { tipo: 'chat_notice', ref: conversation.id }
      demo.events.emit('live', session.organization, notice, listeners ? session.user : undefined)
    }
    emitter.emit('changed')
  }

  function streamEvents(listener: 'sender' | 'latecomer'): Response {
    let next = 0
    let isConnected = true
    listeners += 1
    function disconnect() {
      if (isConnected) listeners -= 1
      isConnected = false
    }
    const body = new ReadableStream<Uint8Array>({
      cancel: disconnect,
      async pull(controller) {
        while (isConnected) {
          const event = sentEvents[next]
          if (event) next += 1
          if (event && event.type !== 'cut') return controller.enqueue(encodeEvent(event))
          if (event ? listener === 'sender' : hasEnded) {
            disconnect()
            controller.close()
          } else if (!event) await once(emitter, 'changed')
        }
      },
    })
    return new Response(body, { headers: { 'content-type': 'text/event-stream' } })
  }

  demo.events.on('close', stop)
  const ended = play(playTurn(context, steps, demo.now))
    .catch((error) => {
      if (stopping.signal.aborted) return
      console.error(error)
      sendEvent({ type: 'error', message: 'No pudimos completar la respuesta.' })
      sendEvent({ type: 'done' })
    })
    .finally(end)

  conversation.run = {
    streamEvents,
    ended,
    release: () => void emitter.emit('released'),
    stop() {
      stop()
      return ended
    },
  }
  return conversation.run
}
