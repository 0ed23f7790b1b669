/*
 * Places the signature beside the templates in a wide container and above them in a narrow one,
 * and passes the template that the user picks to the caller.
 */
import type { MailTemplate } from '#core/api/outgoingMailRecords.ts'
import { SignatureCard } from './SignatureCard.tsx'
import { TemplatesCard } from './TemplatesCard.tsx'

export function SignatureTemplatesPanel({ onUseTemplate }: { onUseTemplate: (template: MailTemplate) => void }) {
  return (
    <div className="grid @5xl:grid-cols-2 grid-cols-1 @5xl:divide-x divide-y @5xl:divide-y-0 *:grid *:grid-cols-1 *:content-start *:gap-4 @2xl:*:p-6 *:p-4">
      <SignatureCard />
      <TemplatesCard onUse={onUseTemplate} />
    </div>
  )
}
