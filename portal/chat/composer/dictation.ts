// A dictation spans several runs of the recognizer: each run ends after a silence, and the next one appends to the
// text.

export type SpeechListener = {
  /** Receives the whole transcript of this run so far. Later calls may correct earlier words. */
  heard(transcript: string): void
  failed(code: string): void
  ended(): void
}

export type Speech = {
  /** Returns why speech recognition is unavailable here, if it is. */
  obstacle(): 'voice_old' | 'voice_https' | 'voice_desktop' | undefined
  isMicrophoneDenied(): Promise<boolean>
  /** Starts a run and returns a function that ends it. Throws if the run cannot start. */
  listen(listener: SpeechListener): () => void
}

type DictationProblem =
  | NonNullable<ReturnType<Speech['obstacle']>>
  | 'mic_blocked'
  | 'voice_allow'
  | 'voice_no_mic'
  | 'voice_net'
  | 'voice_fail'
  | 'voice_start_fail'

export type DictationHost = {
  text(): string
  write(text: string): void
  setListening(listening: boolean): void
  report(problem: DictationProblem): void
}

type Run = { end?: () => void }

const RESTART_MS = 250

export function createDictation(speech: Speech, host: DictationHost) {
  let wanted = false
  let run: Run | undefined
  let restartTimer: ReturnType<typeof setTimeout> | undefined

  /** Ends the current run. Its recognizer may still report results, so the handlers ignore all runs but `run`. */
  function dropRun() {
    const dropped = run
    run = undefined
    clearTimeout(restartTimer)
    dropped?.end?.()
  }

  function stop() {
    wanted = false
    dropRun()
    host.setListening(false)
  }

  function giveUp(problem: DictationProblem) {
    stop()
    host.report(problem)
  }

  async function fail(code: string) {
    if (code === 'aborted' || code === 'no-speech') return
    if (code === 'taken') return stop()
    if (code === 'audio-capture') return giveUp('voice_no_mic')
    if (code === 'network') return giveUp('voice_net')
    if (code !== 'not-allowed' && code !== 'service-not-allowed') return giveUp('voice_fail')
    stop()
    host.report((await speech.isMicrophoneDenied()) ? 'mic_blocked' : 'voice_allow')
  }

  /** Starts a new run. Also called after the user has edited the text, which the running recognizer would overwrite. */
  function restart() {
    if (!wanted) return
    dropRun()
    restartTimer = setTimeout(startRecognizer, RESTART_MS)
  }

  async function startRecognizer() {
    const obstacle = speech.obstacle()
    if (obstacle) return giveUp(obstacle)
    const denied = await speech.isMicrophoneDenied()
    if (!wanted || run) return
    if (denied) return giveUp('mic_blocked')

    const before = host.text().trimEnd()
    const mine: Run = {}
    run = mine
    try {
      mine.end = speech.listen({
        heard: (transcript) => run === mine && host.write((before && `${before} `) + transcript.trimStart()),
        failed: (code) => run === mine && fail(code),
        ended: () => run === mine && restart(),
      })
      host.setListening(true)
    } catch {
      giveUp('voice_start_fail')
    }
  }

  function start() {
    wanted = true
    return startRecognizer()
  }

  return { start, stop, restart }
}
