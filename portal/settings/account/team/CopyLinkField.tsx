import { publicOrigin } from '#core/addresses.ts'
import { LinkIcon } from '#locale/brivokUiIcons.ts'
import { CopyField } from '../../parts/CopyField.tsx'

/** A page of the portal as a link for somebody else. A new link starts as not copied. */
export function CopyLinkField({ path }: { path: string }) {
  return <CopyField key={path} mark={<LinkIcon />} text={publicOrigin() + path} shownMs={2000} />
}
