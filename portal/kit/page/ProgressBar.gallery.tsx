/*
 * Samples of `ProgressBar` covering its tones, its limits and the second share.
 */
import { ProgressBar } from './ProgressBar.tsx'

const label = 'Avance del período'

export const NotBegun = () => <ProgressBar label={label} done={0} />
export const Running = () => <ProgressBar label={label} done={42} />
export const TwoParts = () => <ProgressBar label={label} done={61} waiting={24} tone="ok" />
/**
 * The second share is cut to 20, since 80 is already taken.
 */
export const MoreThanFits = () => <ProgressBar label={label} done={80} waiting={45} />
export const FullyDone = () => <ProgressBar label={label} done={100} tone="ok" />
export const Failed = () => <ProgressBar label={label} done={35} tone="bad" />
