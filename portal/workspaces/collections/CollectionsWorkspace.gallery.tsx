import { CollectionsWorkspace } from './CollectionsWorkspace.tsx'
import { collections, NOTHING_YET, WITHOUT_RIGHTS } from './collections.fixture.ts'

const WHOLE = collections()

export const WithLatePayouts = () => <CollectionsWorkspace preview d={WHOLE} />
export const WithoutTaxesAndBank = () => <CollectionsWorkspace preview d={WITHOUT_RIGHTS} />
export const NothingYet = () => <CollectionsWorkspace preview d={NOTHING_YET} />
