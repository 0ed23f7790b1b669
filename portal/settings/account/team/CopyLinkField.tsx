import { bringIntoView } from '#base/bringIntoView.ts'
import { publicOrigin } from '#core/safeUrls.ts'
import { LinkIcon } from '#locale/brivokUiIcons.ts'
import { CopyField } from '../../parts/CopyField.tsx'

/**
 * Shows a portal page as a link that the user can copy for someone else. A new link is scrolled into view, since the
 * button that created it may be at the pane's lower edge.
 */
export function CopyLinkField({ path }: { path: string }) {
  return (
    <div key={path} ref={bringIntoView} className="min-w-0 scroll-mb-12">
      <CopyField mark={<LinkIcon />} text={publicOrigin() + path} shownMs={2000} />
    </div>
  )
}
