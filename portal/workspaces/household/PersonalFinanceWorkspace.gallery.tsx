import { LONG_NAME } from '#kit/samples.fixture.ts'
import { RENT, sampleHouseholdData, sampleMovement } from './household.fixture.ts'
import { PersonalFinanceWorkspace } from './PersonalFinanceWorkspace.tsx'

const EMPTY = sampleHouseholdData()
const CROWDED = sampleHouseholdData({
  movements: [
    sampleMovement(LONG_NAME, { installmentsTotal: 12, cardName: 'Visa Galicia', monthImpactCents: 123_456_789_00 }),
    ...Array.from({ length: 300 }, (_, index) => sampleMovement(`Compra ${index + 1}`)),
  ],
  categories: [79, 80, 140].map((pctUsed) => ({
    category: `Al ${pctUsed}`,
    movements: 3,
    pctUsed,
    spentCents: pctUsed * 100_000,
    limitCents: 10_000_000,
  })),
  subscriptions: [RENT, { ...RENT, id: 'long', title: LONG_NAME, active: false }],
})

export const EmptyHousehold = () => <PersonalFinanceWorkspace preview d={EMPTY} />
export const ACrowdedMonth = () => <PersonalFinanceWorkspace preview d={CROWDED} />
