// Reads answers aloud, one at a time in the whole portal: with the server's recording if there is one, otherwise with
// the system's voice.
import { createStore, useStore } from '#base/store.ts'
import { fetchServerVoice } from './serverVoice.ts'

/** What is being read aloud. `readerId` identifies the button that the user clicked. */
const currentReading = createStore<{ readerId: string; control: AbortController } | null>(null)

/** Plays a recording. Resolves to whether it was played to its end. */
async function playRecording(recording: Blob, signal: AbortSignal): Promise<boolean> {
  const url = URL.createObjectURL(recording)
  const audio = new Audio(url)
  const wasPlayed = await new Promise<boolean>((resolve) => {
    audio.onended = () => resolve(true)
    audio.onerror = () => resolve(false)
    signal.addEventListener('abort', () => resolve(false))
    audio.play().catch(() => resolve(false))
  })
  audio.pause()
  URL.revokeObjectURL(url)
  return wasPlayed
}

function speakWithSystemVoice(text: string, lang: string, signal: AbortSignal): Promise<unknown> {
  return new Promise((resolve) => {
    const utterance = Object.assign(new SpeechSynthesisUtterance(text), { lang, onend: resolve, onerror: resolve })
    // This listener also keeps a reference to the utterance. Otherwise the browser could garbage-collect the utterance,
    // which would then never report its end.
    signal.addEventListener('abort', () => {
      speechSynthesis.cancel()
      resolve(utterance)
    })
    speechSynthesis.speak(utterance)
  })
}

/** Stops reading aloud. With `readerId`, stops only if this button has started it. */
export function stopReadingAloud(readerId?: string) {
  const current = currentReading.get()
  if (!current || (readerId && current.readerId !== readerId)) return
  currentReading.set(null)
  current.control.abort()
}

// After a reload, Chromium 130 would continue to read aloud, and no button of the new page could stop it.
addEventListener('pagehide', () => stopReadingAloud())

export async function readAloud(readerId: string, text: string, lang: string) {
  stopReadingAloud()
  const control = new AbortController()
  const { signal } = control
  currentReading.set({ readerId, control })
  const recording = await fetchServerVoice(text, signal)
  const wasPlayed = recording && !signal.aborted && (await playRecording(recording, signal))
  if (!wasPlayed && !signal.aborted) await speakWithSystemVoice(text, lang, signal)
  if (!signal.aborted) currentReading.set(null)
}

export const useIsReadingAloud = (readerId: string) =>
  useStore(currentReading, (current) => current?.readerId === readerId)
