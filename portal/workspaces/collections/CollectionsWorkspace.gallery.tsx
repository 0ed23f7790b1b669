import { CollectionsWorkspace } from './CollectionsWorkspace.tsx'
import { NOTHING_YET, sampleCollectionsData, WITHOUT_RIGHTS } from './collections.fixture.ts'

const WHOLE = sampleCollectionsData()

export const CollectionsWithLatePayouts = () => <CollectionsWorkspace preview d={WHOLE} />
export const CollectionsWithoutPermissions = () => <CollectionsWorkspace preview d={WITHOUT_RIGHTS} />
export const NoCollections = () => <CollectionsWorkspace preview d={NOTHING_YET} />
