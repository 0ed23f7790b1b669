export const progressTone = (percent: number) => (percent >= 80 ? 'ok' : percent >= 50 ? 'warn' : 'bad')

/** Returns the color for the level of an area or company. An unknown level is never shown in green. */
export const levelTone = (level: string) => (level === 'ok' ? 'ok' : level === 'alerta' ? 'bad' : 'warn')

export const TONE_TEXT = { ok: 'text-ok', warn: 'text-warn', bad: 'text-bad' }
