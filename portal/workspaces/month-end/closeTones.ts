export const progressTone = (percent: number) => (percent >= 80 ? 'ok' : percent >= 50 ? 'warn' : 'bad')

/** Of an area, or of a whole company. A word that we do not know is never taken for good news. */
export const levelTone = (level: string) => (level === 'ok' ? 'ok' : level === 'alerta' ? 'bad' : 'warn')

export const TONE_TEXT = { ok: 'text-ok', warn: 'text-warn', bad: 'text-bad' }
