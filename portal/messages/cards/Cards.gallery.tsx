import {
  createCardStep,
  createListSteps,
  guide,
  NOTHING_FOUND,
  PARTIAL,
  Results,
  TWO_CURRENCIES,
} from './cards.fixture.tsx'

export const PartialData = () => <Results steps={PARTIAL} />
export const NothingFound = () => <Results steps={NOTHING_FOUND} />
export const OneRow = () => <Results steps={createListSteps(1)} />
export const FortyRows = () => <Results steps={createListSteps(40)} />
export const DollarsBesidePesos = () => <Results steps={TWO_CURRENCIES} />
export const AGuideThatCannotSend = () => <Results steps={[createCardStep('capacidades', guide)]} />
