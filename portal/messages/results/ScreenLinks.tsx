import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { setSectionChat } from '#conversations/sectionChats.ts'
import { path } from '#core/api/path.ts'
import { safePortalPath } from '#core/safeUrls.ts'
import { buttonVariants } from '#core/ui/Button.tsx'
import { ArrowRightIcon } from '#locale/brivokUiIcons.ts'

type Props = {
  label: string
  /** Shown instead of the link if there is no portal page to open. */
  fallback?: ReactNode
}

export function ScreenLink({ url, label, fallback, onClick }: Props & { url: unknown; onClick?: () => void }) {
  const to = safePortalPath(url)
  if (!to) return fallback
  const linkClass =
    'inline-flex items-center gap-1.5 self-start rounded-compact font-semibold text-accent hover:underline'
  return (
    <Link to={to} onClick={onClick} className={linkClass}>
      {label}
      <ArrowRightIcon className="size-3.5" />
    </Link>
  )
}

/** Like `ScreenLink`, but as the button of a card. `about` distinguishes the buttons of a list for screen readers. */
export function ScreenButton({ url, label, about }: { url: unknown; label: string; about?: string }) {
  const to = safePortalPath(url)
  if (!to) return null
  const buttonClass = buttonVariants({ size: 'sm', className: 'max-w-full print:hidden [&_svg]:size-3.5' })
  return (
    <Link to={to} aria-label={about && `${label}: ${about}`} className={buttonClass}>
      <span className="truncate">{label}</span>
      <ArrowRightIcon />
    </Link>
  )
}

/**
 * Links to a section. After a click on the link, the section's assistant continues this conversation, unless it is
 * shared.
 */
export function SectionLink({ cid, sectionId, ...link }: Props & { cid?: string; sectionId?: string }) {
  if (!sectionId) return link.fallback
  return <ScreenLink url={path`/s/${sectionId}`} onClick={() => cid && setSectionChat(sectionId, cid)} {...link} />
}
