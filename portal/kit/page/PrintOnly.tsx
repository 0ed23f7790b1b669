import { classNames } from '#core/ui/classNames.ts'

/**
 * On paper, what a bar of controls says on the screen: the open tab, the period, the filters. No reader and no search
 * of the page meets it.
 */
export const PrintOnly = ({ text, className }: { text: string; className?: string }) =>
  text && (
    <div
      data-text={text}
      className={classNames('hidden text-note before:content-[attr(data-text)] print:block', className)}
    />
  )
