/*
 * Samples of `PageHero`, one with every part filled and one with only a long title.
 */
import { ReceiptIcon } from '#locale/brivokUiIcons.ts'
import { LONG_NAME } from '../samples.fixture.ts'
import { PageHero } from './PageHero.tsx'

export const OfAWorkspace = () => (
  <PageHero
    icon={ReceiptIcon}
    title="Facturación"
    subtitle="Comprobantes electrónicos, clientes y seguimiento de cobros."
    meta={<span>Actualizado hoy a las 09:40</span>}
    className="section-page-hero"
  />
)
/**
 * Without `section-page-hero` the icon stays hidden.
 */
export const PlainAndLong = () => <PageHero icon={ReceiptIcon} title={LONG_NAME} />
