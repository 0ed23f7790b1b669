import { publicOrigin } from '#core/addresses.ts'
import { CopyButton } from '#kit/actions/CopyButton.tsx'

/** The only place where a link's address is ever seen. One click selects it, for when the clipboard refuses. */
export function CreatedLinkStrip({ path }: { path: string }) {
  const address = publicOrigin() + path
  return (
    <div className="flex min-w-0 flex-wrap items-center gap-x-3 gap-y-1.5 rounded-control bg-accent-soft py-1.5 pr-1.5 pl-3">
      <code className="min-w-0 grow basis-40 select-all truncate font-mono text-compact">{address}</code>
      <CopyButton showLabel text={address} label="Copiar enlace" copiedLabel="Enlace copiado al portapapeles." />
    </div>
  )
}
