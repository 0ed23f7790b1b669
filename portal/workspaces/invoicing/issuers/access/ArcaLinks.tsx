// Links to ARCA's guides, and to the settings, where the fiscal key is stored.
import { Button } from '#core/ui/Button.tsx'
import { openSettings } from '#kit/navStore.ts'
import { OpenExternalIcon } from '#locale/brivokUiIcons.ts'
import { DELEGATION_GUIDE } from './arcaSite.ts'

export const GuideLink = ({ href, children }: { href: string; children: string }) => (
  <a
    href={href}
    target="_blank"
    rel="noreferrer"
    className="touch-target inline-flex w-fit items-center gap-1 rounded-sm font-semibold text-accent underline"
  >
    {children}
    <OpenExternalIcon className="size-3.5" />
  </a>
)

export const DelegationGuide = () => <GuideLink href={DELEGATION_GUIDE}>Ver los pasos de ARCA</GuideLink>

export const ChangeArcaAccessButton = () => (
  <Button onClick={() => openSettings('conexiones', { kind: 'worker', id: 'ARCA' })}>
    Modificar mi acceso de ARCA
  </Button>
)
