import type { Demo } from '../demo.ts'
import { installDevices } from './accounts/devices.ts'
import { installExternalSignIn } from './accounts/externalSignIn.ts'
import { installInvitations } from './accounts/invitations.ts'
import { installOwnSecurity } from './accounts/ownSecurity.ts'
import { installPasswordResets } from './accounts/passwordResets.ts'
import { installProgramSignIn } from './accounts/programSignIn.ts'
import { installSignIn } from './accounts/signIn.ts'
import { installSignUp } from './accounts/signUp.ts'
import { installTeam } from './accounts/team.ts'
import { installWorkspace } from './accounts/workspace.ts'

export default function accounts(demo: Demo) {
  installSignIn(demo)
  installExternalSignIn(demo)
  installProgramSignIn(demo)
  installSignUp(demo)
  installInvitations(demo)
  installPasswordResets(demo)
  installOwnSecurity(demo)
  installDevices(demo)
  installTeam(demo)
  installWorkspace(demo)
}
