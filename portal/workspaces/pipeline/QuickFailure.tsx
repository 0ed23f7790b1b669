import { bringIntoView } from '#base/bringIntoView.ts'
import { ActionLine } from '#kit/actions/ActionLine.tsx'

/** The click that failed may have been far down a long list. */
export const QuickFailure = ({ error }: { error: string }) => (
  <div ref={bringIntoView} className="scroll-mt-48">
    <ActionLine error={error} />
  </div>
)
