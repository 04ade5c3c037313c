import { setStringAsync } from 'expo-clipboard'
import { type Ref, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import Svg, { G, Image as DrawnImage, Path, Rect, Text as DrawnText, type TextProps } from 'react-native-svg'

import { useSessionValue } from '#/core/session/useAppSession'
import { haptics } from '#/platform/haptics'
import { photoLibrary } from '#/platform/photos/photoLibrary'
import { Picture } from '#/ui/picture/Picture'
import { qrCode, qrPath } from '#/ui/picture/qrCode'
import { skyPicture } from '#/ui/pictures'
import { SecondaryButton } from '#/ui/press/Buttons'
import { GoldButton } from '#/ui/press/GoldButton'
import { EmptyState } from '#/ui/state/PageStates'
import { createInviteShareLink } from '../formats'
import { useActs } from '../frame/Acts'
import { Line } from '../frame/Card'
import { FormPage } from '../frame/FormPage'

const picture = { name: 'muhe-share', width: 1080, height: 1620 }

export const SharePosterScreen = () => {
  const userNo = useSessionValue(session => session.user?.userNo)
  const downloadUrl = useSessionValue(session => session.downloadUrl)
  const poster = useRef<Svg>(null)
  const [isComplete, setComplete] = useState(false)
  const { run, isRunning } = useActs()
  const saving = isRunning('save')
  if (!userNo || !downloadUrl) {
    return (
      <FormPage title="分享海报">
        <EmptyState title="分享链接暂未生成" note="请稍后重新进入页面，获取下载地址和账号资料后再生成分享海报。" />
      </FormPage>
    )
  }
  const link = createInviteShareLink(downloadUrl, userNo)

  const copy = () =>
    void run('copy', async () =>
      (await setStringAsync(link).catch(() => false)) ? '分享链接已复制' : '复制失败，请稍后重试',
    )

  const save = () =>
    void run('save', async () => {
      const drawing = poster.current
      if (!drawing || !isComplete) return '海报正在生成，请稍候'
      try {
        if (!(await photoLibrary.isAvailable())) return '当前设备不支持保存到相册'
        if (!(await photoLibrary.mayAdd())) return '未获得相册权限，请在系统设置中允许后重试'
        await photoLibrary.addDrawing(drawing, picture)
      } catch {
        // What the system says of it is for developers.
        return '海报保存失败，请稍后重试'
      }
      haptics.success()
      return `分享海报已保存到${photoLibrary.title}`
    })

  return (
    <FormPage title="分享海报">
      <View accessible accessibilityRole="image" accessibilityLabel="分享链接二维码" style={styles.poster}>
        <Poster ref={poster} link={link} userNo={userNo} />
      </View>
      {/* A drawing does not tell when its picture has come; an image view does. */}
      <Picture source={skyPicture} style={styles.watch} aria-hidden onLoad={() => setComplete(true)} />
      <Line style={styles.actions}>
        <SecondaryButton icon="copy-outline" label="复制链接" onPress={copy} />
        <View style={styles.save}>
          <GoldButton flat label={saving ? '保存中…' : '保存图片'} busy={saving} onPress={save} />
        </View>
      </Line>
    </FormPage>
  )
}

const QR_SIZE = 142
const QR_QUIET = 4

const Centred = (text: TextProps) => (
  <DrawnText x={180} textAnchor="middle" fontFamily="sans-serif" fill="#FFFFFF" {...text} />
)

const Poster = ({ ref, link, userNo }: { ref: Ref<Svg>; link: string; userNo: string }) => {
  const matrix = qrCode(link)
  return (
    <Svg ref={ref} width="100%" height="100%" viewBox="0 0 360 540">
      <DrawnImage href={skyPicture} width={360} height={540} preserveAspectRatio="xMidYMid slice" />
      <Rect width={360} height={540} fill="#291E45" fillOpacity={0.28} />
      <Centred y={70} fontSize={38} fontWeight="bold">
        沐禾
      </Centred>
      <Centred y={120} fontSize={13}>
        探索 · 收集 · 共同成长
      </Centred>
      <Centred y={158} fontSize={27} fontWeight="bold">
        和我一起探索沐禾
      </Centred>
      <Centred y={188} fontSize={13}>
        扫描下方二维码，加入我的沐禾队伍
      </Centred>
      <Rect x={85} y={226} width={190} height={250} rx={20} fill="#FFFFFF" />
      <G transform={`translate(109 248) scale(${QR_SIZE / (matrix.length + 2 * QR_QUIET)})`}>
        <Path d={qrPath(matrix)} transform={`translate(${QR_QUIET} ${QR_QUIET})`} fill="#151515" />
      </G>
      <Centred y={418} fontSize={12} fill="#6C5C8C">
        我的邀请码
      </Centred>
      <Centred y={448} fontSize={Math.min(24, 250 / userNo.length)} fontWeight="bold" fill="#513275">
        {userNo}
      </Centred>
    </Svg>
  )
}

const styles = StyleSheet.create({
  poster: { aspectRatio: picture.width / picture.height, borderRadius: 12, overflow: 'hidden' },
  watch: { position: 'absolute', width: 1, height: 1, opacity: 0 },
  actions: { alignItems: 'stretch' },
  save: { flex: 1 },
})
