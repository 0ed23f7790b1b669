import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { BrandLogo } from '../../ui/BrandLogo.tsx'
import { SingleCardPage } from '../SingleCardPage.tsx'
import { forgetWhatsappLink } from './useWhatsappToken.ts'

export const BackToBrivokLink = (props: { className: string; children: ReactNode }) => (
  <Link to="/" onClick={forgetWhatsappLink} {...props} />
)

export function WhatsappCard({ withCode, children }: { withCode?: boolean; children: ReactNode }) {
  return (
    <SingleCardPage
      mark={
        <BackToBrivokLink className="flex w-fit items-center gap-2.75 rounded-compact font-bold text-[17px]">
          <span aria-hidden>
            <BrandLogo size={30} />
          </span>
          BRIVOK
        </BackToBrivokLink>
      }
      title={withCode ? 'Volvé a WhatsApp' : 'Vinculá tu WhatsApp'}
      description={
        withCode
          ? 'Enviá este mensaje al número de BRIVOK desde el WhatsApp que querés vincular.'
          : 'Hablá con BRIVOK usando los datos y permisos de tu cuenta.'
      }
    >
      {children}
    </SingleCardPage>
  )
}
