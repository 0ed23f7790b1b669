import { classNames } from '#core/ui/classNames.ts'

/**
 * Text that is visible only in print, such as the selected tab, the period and the filters, which controls show on the
 * screen. Screen readers and the browser's search do not find it.
 */
export const PrintOnly = ({ text, className }: { text: string; className?: string }) =>
  text && (
    <div
      data-text={text}
      className={classNames('hidden text-note before:content-[attr(data-text)] print:block', className)}
    />
  )
