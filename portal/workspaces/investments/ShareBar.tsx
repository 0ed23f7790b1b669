import { ProgressBar } from '#kit/page/ProgressBar.tsx'

/** A part of the portfolio, at the right of its cell: a short bar filled to `percent`, then the share in words. */
export const ShareBar = ({ name, percent, text }: { name: string; percent: number; text: string }) => (
  <div className="flex items-center justify-end gap-2">
    <ProgressBar label={name} done={percent} valueText={text} className="w-16 shrink-0" />
    <span className="min-w-11">{text}</span>
  </div>
)
