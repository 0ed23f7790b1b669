import { ProgressBar } from '#kit/page/ProgressBar.tsx'

/** Shows a share of the portfolio as a short bar filled to `percent`, followed by the share as text. */
export const PortfolioShareBar = ({ label, percent, text }: { label: string; percent: number; text: string }) => (
  <div className="flex items-center justify-end gap-2">
    <ProgressBar label={label} done={percent} valueText={text} className="w-16 shrink-0" />
    <span className="min-w-11">{text}</span>
  </div>
)
