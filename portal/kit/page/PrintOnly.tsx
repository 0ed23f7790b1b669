import { classNames } from '#core/ui/classNames.ts'

/**
 * Text that is visible only in print, such as the period and the filters, whose controls are not printed. Screen
 * readers and the browser's search ignore this text.
 */
export const PrintOnly = ({ text, className }: { text: string; className?: string }) =>
  text && (
    <div
      data-text={text}
      className={classNames('hidden text-note before:content-[attr(data-text)] print:block', className)}
    />
  )
