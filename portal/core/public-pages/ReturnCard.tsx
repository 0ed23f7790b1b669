import type { ComponentProps, ReactNode } from 'react'
import { Link } from 'react-router'
import { AUTH_SUBMIT_CLASS } from '../account/shell/authClasses.ts'
import { SingleCardPage } from './SingleCardPage.tsx'

type Props = Omit<ComponentProps<typeof SingleCardPage>, 'children'> & {
  to: string
  back?: string
  children?: ReactNode
}

/** The page to which another service redirects the browser after its authorization page. */
export function ReturnCard({ to, back = 'Volver a BRIVOK', children, ...card }: Props) {
  return (
    <SingleCardPage {...card}>
      {children}
      <Link to={to} className={AUTH_SUBMIT_CLASS}>
        {back}
      </Link>
    </SingleCardPage>
  )
}
