import { ActionLine } from '#kit/actions/ActionLine.tsx'

const bringIntoSight = (line: HTMLElement | null) => line?.scrollIntoView({ block: 'nearest' })

/** The click that failed may have been far down a long list. */
export const QuickFailure = ({ error }: { error: string }) => (
  <div ref={bringIntoSight} className="scroll-mt-48">
    <ActionLine error={error} />
  </div>
)
