export interface FaceResult {
  code: string
  reason: string
  subCode: string
}

/** The calls of the face-verification SDK that the app makes. */
export interface AliyunFace {
  isAliyunFaceModuleLinked(): boolean
  /** False on an emulator. */
  isAliyunFaceVerificationSupported(): Promise<boolean>
  getAliyunFaceSdkVersion(): Promise<string>
  getAliyunFaceMetaInfo(): string | Promise<string>
  /** Completes when the camera hands control back. */
  startAliyunFaceVerification(certifyId: string): Promise<FaceResult>
}

export const FACE_COMPONENT_MISSING = '当前安装包未包含人脸认证组件，请更新后重试'

const missing = async () => {
  throw new Error(FACE_COMPONENT_MISSING)
}

/** This build carries no face component, and says so. */
export const aliyunFace: AliyunFace = {
  isAliyunFaceModuleLinked: () => false,
  isAliyunFaceVerificationSupported: async () => false,
  getAliyunFaceSdkVersion: missing,
  getAliyunFaceMetaInfo: missing,
  startAliyunFaceVerification: missing,
}
