/*
 * Binds each legal text to the shared screen, giving components that need no props.
 */
import { LegalDocumentScreen } from './LegalDocumentScreen'
import { privacyPolicy } from './privacyPolicy'
import { userAgreement } from './userAgreement'

export const UserAgreementRoute = () => <LegalDocumentScreen {...userAgreement} />
export const PrivacyPolicyRoute = () => <LegalDocumentScreen {...privacyPolicy} />
