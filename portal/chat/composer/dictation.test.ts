import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createDictation, type SpeechEngine, type SpeechListener } from './dictation.ts'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

function dictating(text: string, speech: Partial<SpeechEngine> = {}) {
  const runs: SpeechListener[] = []
  const seen = { text, listening: false, problem: '', openRuns: 0 }
  const listen: SpeechEngine['listen'] = (listener) => {
    runs.push(listener)
    seen.openRuns += 1
    return () => (seen.openRuns -= 1)
  }
  const dictation = createDictation(
    { unavailableReason: () => undefined, isMicrophoneDenied: async () => false, listen, ...speech },
    {
      getText: () => seen.text,
      setText: (written) => Object.assign(seen, { text: written }),
      setListening: (listening) => Object.assign(seen, { listening }),
      showProblem: (problem) => Object.assign(seen, { problem }),
    },
  )
  return { ...dictation, runs, seen }
}

test('dictated text accumulates across silences and typed text, and nothing is added after the stop', async () => {
  const { start, stop, restart, runs, seen } = dictating('Facturas  ')
  await Promise.all([start(), start()])
  runs[0]?.onTranscript(' de mar')
  runs[0]?.onTranscript(' de marzo')
  runs[0]?.onError('no-speech')
  runs[0]?.onEnd()
  await vi.runAllTimersAsync()
  runs[1]?.onTranscript('y abril')
  expect(seen).toEqual({ text: 'Facturas de marzo y abril', listening: true, problem: '', openRuns: 1 })

  seen.text += ' (2026)'
  restart()
  runs[1]?.onTranscript('y abril, tarde')
  await vi.runAllTimersAsync()
  runs[2]?.onTranscript('por cliente')
  stop()
  runs[2]?.onTranscript('por clientes')
  runs[2]?.onEnd()
  await vi.runAllTimersAsync()
  expect(seen).toMatchObject({ text: 'Facturas de marzo y abril (2026) por cliente', listening: false, openRuns: 0 })
})

test('a stop during the permission check keeps the microphone off', async () => {
  const { start, stop, runs } = dictating('')
  const starting = start()
  stop()
  await starting
  expect(runs).toEqual([])
})

test.each<[string, Partial<SpeechEngine>, string?]>([
  ['voice_old', { unavailableReason: () => 'voice_old' }],
  ['mic_blocked', { isMicrophoneDenied: async () => true }],
  ['voice_start_fail', { listen: () => expect.unreachable() }],
  ['', {}, 'taken'],
  ['voice_allow', {}, 'not-allowed'],
  ['voice_no_mic', {}, 'audio-capture'],
  ['voice_net', {}, 'network'],
  ['voice_fail', {}, 'language-not-supported'],
])('reports "%s" and does not restart', async (problem, speech, error = '') => {
  const { start, runs, seen } = dictating('Hola', speech)
  await start()
  runs[0]?.onError(error)
  runs[0]?.onEnd()
  await vi.runAllTimersAsync()
  expect(seen).toEqual({ text: 'Hola', listening: false, problem, openRuns: 0 })
})
