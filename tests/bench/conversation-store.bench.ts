// Measures the conversation store while an answer of 30,000 characters arrives in 3,000 pieces, below 400 messages.
import { Readable } from 'node:stream'
import { setTimeout as sleep } from 'node:timers/promises'
import { conversationStore, getConversation, patchConversation } from '#conversations/conversationStore.ts'
import { historyToMessages } from '#conversations/history.ts'
import { sendMessage } from '#conversations/sending.ts'
import type { HistoryRecord } from '#core/chat/historyRecords.ts'
import { printMedians } from './measure.ts'

const PIECES = 3000
const FRAME_MS = 16
const UPDATES = 'most updates with new text in one frame'

/**
 * Each of the 200 ids gives a question and its reply, so the flattened list holds 400 messages.
 */
const earlier = Array.from({ length: 200 }, (_, id): HistoryRecord[] => [
  { role: 'user', id, at: 0, content: '¿Cuánto vendimos?' },
  { role: 'assistant', content: 'Bastante.' },
]).flat()

/**
 * Stands in for the server's answer as a stream of events. Each piece holds ten characters, so
 * 3,000 pieces make the 30,000.
 */
async function* answer() {
  const encodeEvent = (event: object) => new TextEncoder().encode(`data: ${JSON.stringify(event)}\n\n`)
  for (let piece = 0; piece < PIECES; piece += 1) {
    yield encodeEvent({ type: 'text', text: 'diez letra' })
    // Pausing after every fifth piece gives 600 pauses, which spread the text over many frames.
    // Without them the pieces would arrive almost at once and hardly any frame would fall between
    // them.
    if (piece % 5 === 0) await sleep(1)
  }
  // Wait until the store has published the text. Otherwise the last event would publish it between two frames.
  await sleep(2 * FRAME_MS)
  yield encodeEvent({ type: 'done' })
}

/**
 * Gives 0 while the last message is not the assistant's, or while its first part is not text.
 */
function countWrittenCharacters(): number {
  const last = getConversation('bench').messages.at(-1)
  const part = last?.role === 'assistant' ? last.parts[0] : undefined
  return part?.kind === 'text' ? part.text.length : 0
}

async function measure() {
  const waiting: Array<() => void> = []
  // The newest frame comes first, so index 0 is always the frame now in progress.
  const updatesByFrame = [0]
  const real = { fetch: globalThis.fetch, requestAnimationFrame: globalThis.requestAnimationFrame }
  Object.assign(globalThis, {
    fetch: async () => new Response(Readable.toWeb(Readable.from(answer())) as ReadableStream),
    requestAnimationFrame: (draw: () => void) => waiting.push(draw),
  })
  const frames = setInterval(() => {
    // The new frame's count must start before the callbacks run, so that the updates they cause
    // belong to this frame and not to the one before.
    updatesByFrame.unshift(0)
    // `splice(0)` empties the list before any callback runs. A callback that asks for another
    // frame therefore waits for the next tick.
    for (const draw of waiting.splice(0)) draw()
  }, FRAME_MS)

  patchConversation('bench', { messages: historyToMessages(earlier) })
  let length = 0
  let updates = 0
  const stop = conversationStore.subscribe(() => {
    updates += 1
    // Only an update that made the text longer counts here. Other changes to the store appear only
    // in the total.
    if (countWrittenCharacters() > length) updatesByFrame[0] = (updatesByFrame[0] ?? 0) + 1
    length = countWrittenCharacters()
  })
  const before = process.cpuUsage()
  await sendMessage('bench', 'Contame todo')
  const { user, system } = process.cpuUsage(before)

  stop()
  clearInterval(frames)
  Object.assign(globalThis, real)
  return {
    'characters in the store': length,
    frames: updatesByFrame.length,
    'store updates in all': updates,
    [UPDATES]: Math.max(...updatesByFrame),
    'processor time, sender included (ms)': (user + system) / 1000,
  }
}

await printMedians(measure, { [UPDATES]: 1 })
