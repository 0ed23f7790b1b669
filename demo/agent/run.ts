// A run plays a turn at the demo's pace, even if no page is listening, and can be replayed from its start.
import { EventEmitter, once } from 'node:events'
import { setImmediate as nextTick, setTimeout as sleep } from 'node:timers/promises'
import type { ChatStreamEvent } from '#core/chat/streamEvents.ts'
import type { ScriptContext, Step } from './script.ts'
import { type Beat, playTurn } from './turn.ts'

export type Run = {
  /** Returns the past and future events. Only the response to the original message can be cut off by a script. */
  streamEvents(as: 'sender' | 'latecomer'): Response
  /** Resolves when the conversation can take another message. */
  stop(): Promise<void>
  release(): void
  ended: Promise<void>
}

const block = (event: ChatStreamEvent) => new TextEncoder().encode(`data: ${JSON.stringify(event)}\n\n`)

export function startRun(ask: ScriptContext, steps: Iterable<Step>): Run {
  const { demo, conversation, session } = ask
  const told: Array<ChatStreamEvent | { type: 'cut' }> = []
  const news = new EventEmitter<{ told: []; released: [] }>().setMaxListeners(0)
  const stopping = new AbortController()
  const stop = () => stopping.abort()
  let over = false
  let listeners = 0

  function tell(event: (typeof told)[number]) {
    told.push(event)
    news.emit('told')
  }

  async function play(beats: Iterable<Beat>) {
    const { signal } = stopping
    for (const beat of beats) {
      if (beat.type === 'hold') await once(news, 'released', { signal })
      else if (beat.type !== 'wait') tell(beat)
      else if (demo.pace) await sleep(beat.ms * demo.pace, undefined, { signal })
      else await nextTick(undefined, { signal })
    }
  }

  function end() {
    over = true
    conversation.run = undefined
    demo.events.off('close', stop)
    if (!listeners && !stopping.signal.aborted) {
      demo.events.emit('live', session.organisation, { tipo: 'chat_notice', ref: conversation.id })
    }
    news.emit('told')
  }

  function streamEvents(as: 'sender' | 'latecomer'): Response {
    let next = 0
    let open = true
    listeners += 1
    function leave() {
      if (open) listeners -= 1
      open = false
    }
    const body = new ReadableStream<Uint8Array>({
      cancel: leave,
      async pull(controller) {
        while (open) {
          const event = told[next]
          if (event) next += 1
          if (event && event.type !== 'cut') return controller.enqueue(block(event))
          if (event ? as === 'sender' : over) {
            leave()
            controller.close()
          } else if (!event) await once(news, 'told')
        }
      },
    })
    return new Response(body, { headers: { 'content-type': 'text/event-stream' } })
  }

  demo.events.on('close', stop)
  const ended = play(playTurn(ask, steps, demo.now))
    .catch((error) => {
      if (stopping.signal.aborted) return
      console.error(error)
      tell({ type: 'error', message: 'No pudimos completar la respuesta.' })
      tell({ type: 'done' })
    })
    .finally(end)

  conversation.run = {
    streamEvents,
    ended,
    release: () => void news.emit('released'),
    stop() {
      stop()
      return ended
    },
  }
  return conversation.run
}
