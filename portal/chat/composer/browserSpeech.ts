import { desktopBridge } from '#core/desktopBridge.ts'
import { uiLocale } from '#locale/language.ts'
import type { Speech } from './dictation.ts'

type Recognizer = {
  lang: string
  continuous: boolean
  interimResults: boolean
  onresult: (event: { results: Iterable<ArrayLike<{ transcript: string }>> }) => void
  onerror: (event: { error: string }) => void
  onend: () => void
  start(): void
  stop(): void
}

function findRecognizerClass() {
  const offered = window as Partial<Record<'SpeechRecognition' | 'webkitSpeechRecognition', new () => Recognizer>>
  return offered.SpeechRecognition ?? offered.webkitSpeechRecognition
}

export const browserSpeech: Speech = {
  unavailableReason() {
    // The desktop program has the speech API, but no recognition service behind it: it would request the microphone and
    // then fail.
    if (desktopBridge()) return 'voice_desktop'
    if (!findRecognizerClass()) return 'voice_old'
    return isSecureContext ? undefined : 'voice_https'
  },

  async isMicrophoneDenied() {
    try {
      return (await navigator.permissions.query({ name: 'microphone' })).state === 'denied'
    } catch {
      return false
    }
  },

  listen({ onTranscript, onError, onEnd }) {
    const Recognition = findRecognizerClass()
    if (!Recognition) throw new Error('No speech recognition')
    const recognizer = new Recognition()
    recognizer.lang = uiLocale()
    recognizer.continuous = true
    recognizer.interimResults = true
    recognizer.onresult = ({ results }) => onTranscript(Array.from(results, (result) => result[0]?.transcript).join(''))
    // The browser listens for one tab at a time. If the hidden tab restarted as well, the two would keep taking the
    // microphone from each other.
    recognizer.onerror = ({ error }) => onError(error === 'aborted' && document.hidden ? 'taken' : error)
    recognizer.onend = onEnd
    recognizer.start()
    return () => {
      try {
        recognizer.stop()
      } catch {
        // The recognizer had already stopped.
      }
    }
  },
}
