import type { Demo } from '../demo.ts'
import { installExternalSignIn } from './accounts/externalSignIn.ts'
import { installInvitations } from './accounts/invitations.ts'
import { installPasswordResets } from './accounts/passwordResets.ts'
import { installProgramSignIn } from './accounts/programSignIn.ts'
import { installSignIn } from './accounts/signIn.ts'
import { installSignUp } from './accounts/signUp.ts'

export default function accounts(demo: Demo) {
  installSignIn(demo)
  installExternalSignIn(demo)
  installProgramSignIn(demo)
  installSignUp(demo)
  installInvitations(demo)
  installPasswordResets(demo)
}
