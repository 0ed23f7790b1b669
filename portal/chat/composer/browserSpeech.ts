import { desktopBridge } from '#core/desktopBridge.ts'
import { uiLocale } from '#locale/language.ts'
import type { SpeechEngine } from './dictation.ts'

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

function findSpeechRecognitionClass() {
  const offered = window as Partial<Record<'SpeechRecognition' | 'webkitSpeechRecognition', new () => Recognizer>>
  return offered.SpeechRecognition ?? offered.webkitSpeechRecognition
}

export const browserSpeech: SpeechEngine = {
  unavailableReason() {
    // The desktop program has the speech API, but no recognition service behind it: it would request the microphone and
    // then fail.
    if (desktopBridge()) return 'voice_desktop'
    if (!findSpeechRecognitionClass()) return 'voice_old'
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
    const Recognition = findSpeechRecognitionClass()
    if (!Recognition) throw new Error('No speech recognition')
    const recognizer = new Recognition()
    recognizer.lang = uiLocale()
    recognizer.continuous = true
    recognizer.interimResults = true
    recognizer.onresult = ({ results }) => onTranscript(Array.from(results, (result) => result[0]?.transcript).join(''))
    // The browser lets only one tab listen. If a hidden tab is aborted, another tab has taken the microphone, and the
    // hidden tab must not take it back.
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
