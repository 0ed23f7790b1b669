// A dictation spans several runs of the recognizer: each run ends after a silence, and the next one appends to the
// text.

export type SpeechListener = {
  /** Receives the whole transcript of this run so far. Later calls may correct earlier words. */
  onTranscript(transcript: string): void
  onError(code: string): void
  onEnd(): void
}

export type SpeechEngine = {
  /** Returns why speech recognition is unavailable here, if it is. */
  unavailableReason(): 'voice_old' | 'voice_https' | 'voice_desktop' | undefined
  isMicrophoneDenied(): Promise<boolean>
  /** Starts a run and returns a function that ends it. Throws if the run cannot start. */
  listen(listener: SpeechListener): () => void
}

type DictationProblem =
  | NonNullable<ReturnType<SpeechEngine['unavailableReason']>>
  | 'mic_blocked'
  | 'voice_allow'
  | 'voice_no_mic'
  | 'voice_net'
  | 'voice_fail'
  | 'voice_start_fail'

export type DictationHost = {
  getText(): string
  setText(text: string): void
  setListening(listening: boolean): void
  showProblem(problem: DictationProblem): void
}

type Run = { end?: () => void }

const RESTART_MS = 250

export function createDictation(speech: SpeechEngine, host: DictationHost) {
  let isOn = false
  let run: Run | undefined
  let restartTimer: ReturnType<typeof setTimeout> | undefined

  /**
   * Ends the current run. The recognizer may still report results of a run that has ended, which the handlers ignore.
   */
  function endRun() {
    const dropped = run
    run = undefined
    clearTimeout(restartTimer)
    dropped?.end?.()
  }

  function stop() {
    isOn = false
    endRun()
    host.setListening(false)
  }

  function stopWithProblem(problem: DictationProblem) {
    stop()
    host.showProblem(problem)
  }

  async function handleError(code: string) {
    if (code === 'aborted' || code === 'no-speech') return
    if (code === 'taken') return stop()
    if (code === 'audio-capture') return stopWithProblem('voice_no_mic')
    if (code === 'network') return stopWithProblem('voice_net')
    if (code !== 'not-allowed' && code !== 'service-not-allowed') return stopWithProblem('voice_fail')
    stop()
    host.showProblem((await speech.isMicrophoneDenied()) ? 'mic_blocked' : 'voice_allow')
  }

  /**
   * Starts a new run. Also called after the user has edited the text, because the old run would overwrite the edit with
   * its transcript.
   */
  function restart() {
    if (!isOn) return
    endRun()
    restartTimer = setTimeout(startRecognizer, RESTART_MS)
  }

  async function startRecognizer() {
    const obstacle = speech.unavailableReason()
    if (obstacle) return stopWithProblem(obstacle)
    const denied = await speech.isMicrophoneDenied()
    if (!isOn || run) return
    if (denied) return stopWithProblem('mic_blocked')

    const before = host.getText().trimEnd()
    const thisRun: Run = {}
    run = thisRun
    try {
      thisRun.end = speech.listen({
        onTranscript: (transcript) =>
          run === thisRun && host.setText((before && `${before} `) + transcript.trimStart()),
        onError: (code) => run === thisRun && handleError(code),
        onEnd: () => run === thisRun && restart(),
      })
      host.setListening(true)
    } catch {
      stopWithProblem('voice_start_fail')
    }
  }

  function start() {
    isOn = true
    return startRecognizer()
  }

  return { start, stop, restart }
}
