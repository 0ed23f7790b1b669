// Reads answers aloud, one at a time in the whole portal: with the server's recording if there is one, otherwise with
// the system's voice.
import { createStore, useStore } from '#base/store.ts'
import { fetchServerVoice } from './serverVoice.ts'

const reading = createStore<{ reader: string; control: AbortController } | null>(null)

/** Plays a recording and resolves to whether it was played to its end. Releases its memory in any case. */
async function play(recording: Blob, signal: AbortSignal): Promise<boolean> {
  const address = URL.createObjectURL(recording)
  const audio = new Audio(address)
  const heard = await new Promise<boolean>((resolve) => {
    audio.onended = () => resolve(true)
    audio.onerror = () => resolve(false)
    signal.addEventListener('abort', () => resolve(false))
    audio.play().catch(() => resolve(false))
  })
  audio.pause()
  URL.revokeObjectURL(address)
  return heard
}

function speak(text: string, lang: string, signal: AbortSignal): Promise<unknown> {
  return new Promise((resolve) => {
    const utterance = Object.assign(new SpeechSynthesisUtterance(text), { lang, onend: resolve, onerror: resolve })
    // This listener also keeps a reference to the utterance. Without one, it could be garbage-collected and would never
    // report its end.
    signal.addEventListener('abort', () => {
      speechSynthesis.cancel()
      resolve(utterance)
    })
    speechSynthesis.speak(utterance)
  })
}

/** Stops the reading of this reader, if it is the current one. Without `reader`, stops any reading. */
export function stopReading(reader?: string) {
  const current = reading.get()
  if (!current || (reader && current.reader !== reader)) return
  reading.set(null)
  current.control.abort()
}

export async function startReading(reader: string, text: string, lang: string) {
  stopReading()
  const control = new AbortController()
  const { signal } = control
  reading.set({ reader, control })
  const recording = await fetchServerVoice(text, signal)
  const heard = recording && !signal.aborted && (await play(recording, signal))
  if (!heard && !signal.aborted) await speak(text, lang, signal)
  if (!signal.aborted) reading.set(null)
}

export const useIsReading = (reader: string) => useStore(reading, (current) => current?.reader === reader)
