import { CollectionsWorkspace } from './CollectionsWorkspace.tsx'
import { collections, NOTHING_YET, WITHOUT_RIGHTS } from './collections.fixture.ts'

const WHOLE = collections()

export const WithLatePayouts = () => <CollectionsWorkspace preview payload={WHOLE} />
export const WithoutTaxesAndBank = () => <CollectionsWorkspace preview payload={WITHOUT_RIGHTS} />
export const NothingYet = () => <CollectionsWorkspace preview payload={NOTHING_YET} />
