import { mobileBridge } from '../../desktopBridge.ts'
import { DesktopSignInCard } from './DesktopSignInCard.tsx'
import { MobileSignIn } from './MobileSignIn.tsx'

export const ProgramSignIn = () => (mobileBridge() ? <MobileSignIn /> : <DesktopSignInCard />)
