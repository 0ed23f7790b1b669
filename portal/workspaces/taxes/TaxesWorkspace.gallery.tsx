/*
 * Previews of the taxes workspace, one with fixture data and one with none.
 */
import { TaxesWorkspace } from './TaxesWorkspace.tsx'
import { JUNE } from './taxes.fixture.ts'

export const LongNamesOfBothOrigins = () => <TaxesWorkspace preview d={JUNE} />
export const MissingTaxesData = () => <TaxesWorkspace />
