import { publicOrigin } from '#core/safeUrls.ts'
import { CopyButton } from '#kit/actions/CopyButton.tsx'

export type LinkToShare = { path: string; counterpartyName: string }

/**
 * Shows the URL of a new link, which cannot be displayed again later. A click selects the URL, in case the browser
 * blocks the clipboard. If creating the next link fails, this URL stays on screen, so the customer's name shows to whom
 * it belongs.
 */
export function CreatedLinkStrip({ path, counterpartyName }: LinkToShare) {
  const url = publicOrigin() + path
  return (
    <div className="flex min-w-0 flex-wrap items-center gap-x-3 gap-y-1.5 rounded-control bg-accent-soft py-1.5 pr-1.5 pl-3">
      <strong className="wrap-anywhere text-compact">{counterpartyName}</strong>
      <code className="min-w-0 grow basis-40 select-all max-sm:basis-full truncate font-mono text-compact">{url}</code>
      <CopyButton showLabel text={url} label="Copiar enlace" copiedLabel="Enlace copiado al portapapeles." />
    </div>
  )
}
