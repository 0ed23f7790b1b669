import type { ComponentProps, ReactNode } from 'react'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import type { Icon } from '#locale/lineIcon.tsx'
import { TranscriptIcon } from '../../TranscriptIcon.tsx'

export function Overline({ className, ...props }: ComponentProps<'p'>) {
  return <p className={classNames('text-muted text-pill uppercase tracking-wide', className)} {...props} />
}

type Props = {
  icon: Icon
  tone?: ComponentProps<typeof TranscriptIcon>['tone']
  overline?: ReactNode
  title: ReactNode
  description?: ReactNode
  /** The id of the element with the title and the description, for the `aria-describedby` of a button. */
  headerId?: string
  /** A status or small controls. Shown at the right of the header, or below it if there is no space. */
  aside?: ReactNode
  /** The language of the card's texts. Set this only if they are in the same language for all users. */
  lang?: string
  children?: ReactNode
}

/** The box and header of a card. Always as wide as its container. */
export function CardFrame({ icon: Icon, tone, overline, title, description, headerId, aside, lang, children }: Props) {
  return (
    <Card lang={lang} className="@container wrap-anywhere w-full">
      <CardHeader className="relative flex-wrap items-center gap-x-3 gap-y-2 px-4 py-3">
        <TranscriptIcon tone={tone}>
          <Icon />
        </TranscriptIcon>
        <CardContent id={headerId} className="basis-48">
          {overline && <Overline>{overline}</Overline>}
          <CardTitle className="whitespace-normal">{title}</CardTitle>
          {description && <CardDescription className="whitespace-normal">{description}</CardDescription>}
        </CardContent>
        {aside}
      </CardHeader>
      <div className="flex flex-col gap-3 border-line border-t p-4 empty:hidden">{children}</div>
    </Card>
  )
}
