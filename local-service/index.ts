export { SMS_CODE } from './families/verification'
export { startLocalService, type Service, type ServiceOptions } from './server/service'
