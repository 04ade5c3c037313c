import { requireOptionalNativeModule } from 'expo'

/** The app's own native module. Whole numbers travel as decimal texts, the digest as 64 small hexadecimal digits. */
export interface NativeAppInstaller {
  canRequestPackageInstalls(): Promise<boolean>
  openInstallPermissionSettings(): Promise<void>
  /** Fails unless digest, version code, size and signature are all right. */
  verifyApk(fileUri: string, sha256: string, versionCode: string, size: string): Promise<unknown>
  /** Checks the same again, then opens the system's installer and does not wait for it. */
  installVerifiedApk(fileUri: string, sha256: string, versionCode: string, size: string): Promise<unknown>
}

export interface PackageFile {
  fileUri: string
  packageSha256: string
  versionCode: number
  packageSize: number
}

export const createPackageInstaller = (module: NativeAppInstaller | null) => {
  const requireInstaller = () => {
    if (!module) throw new Error('当前安装包未包含安装组件，请前往下载页更新')
    return module
  }
  const facts = ({ fileUri, packageSha256, versionCode, packageSize }: PackageFile) =>
    [fileUri, packageSha256, String(versionCode), String(packageSize)] as const

  return {
    isNativeAppInstallerLinked: () => module !== null,
    canRequestPackageInstalls: async () => requireInstaller().canRequestPackageInstalls(),
    openInstallPermissionSettings: async () => requireInstaller().openInstallPermissionSettings(),
    verifyAndroidApk: async (file: PackageFile) => requireInstaller().verifyApk(...facts(file)),
    installVerifiedAndroidApk: async (file: PackageFile) => requireInstaller().installVerifiedApk(...facts(file)),
  }
}

export type PackageInstaller = ReturnType<typeof createPackageInstaller>

/** Absent in a browser, and in a build without the module: updates then come from a download page. */
export const packageInstaller = createPackageInstaller(
  requireOptionalNativeModule<NativeAppInstaller>('NativeAppInstaller'),
)
