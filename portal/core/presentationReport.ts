export const REPORTED_CARD_KINDS = ['comprobantes', 'conciliacion', 'aprobacion', 'tarea', 'subagente']

const reports = new Map<string, Promise<boolean>>()

async function sendProblemReport(surface: string, component?: string): Promise<boolean> {
  try {
    // Send the report even if the page is closed: the user's next step is usually a reload.
    const response = await fetch('/api/repair/presentation', {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ surface, component: component || undefined }),
      credentials: 'same-origin',
      keepalive: true,
    })
    return response.ok && (await response.json()).aceptado === true
  } catch {
    return false
  }
}

/**
 * Reports to the server, only once, that something failed to render. Resolves to whether the server accepted the
 * report. Never rejects.
 */
export function reportPresentationProblem(surface: 'screen' | 'transcript', component?: string): Promise<boolean> {
  const key = `${surface}:${component ?? ''}`
  const report =
    reports.get(key) ??
    sendProblemReport(surface, component).then((accepted) => {
      if (!accepted) reports.delete(key)
      return accepted
    })
  reports.set(key, report)
  return report
}
