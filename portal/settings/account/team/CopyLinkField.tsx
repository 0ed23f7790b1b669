import { bringIntoView } from '#base/bringIntoView.ts'
import { publicOrigin } from '#core/safeUrls.ts'
import { LinkIcon } from '#locale/brivokUiIcons.ts'
import { CopyField } from '../../parts/CopyField.tsx'

/**
 * A page of the portal as a link for somebody else. A new link starts as not copied, and in sight: the button that
 * made it may stand at the lower edge of the pane.
 */
export function CopyLinkField({ path }: { path: string }) {
  return (
    <div key={path} ref={bringIntoView} className="min-w-0 scroll-mb-12">
      <CopyField mark={<LinkIcon />} text={publicOrigin() + path} shownMs={2000} />
    </div>
  )
}
