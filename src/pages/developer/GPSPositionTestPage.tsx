/*
 * Puts location calls behind the cells of a settings list. The single questions share one wrapper
 * that writes the answer or the error to the log, and the one-time position waits under an
 * overlay. The continuous position is kept apart in a hook, which owns the running series and
 * hands the page a status text and a function to begin.
 */
import { useEffect, useRef, useState } from 'react';
import { KtLocationUtil } from '../../common/location.ts';
import { logger } from '../../common/logger.ts';
import { useView } from '../../navigation/hooks.ts';
import { KtAppBar } from '../../ui/display/KtAppBar.tsx';
import { KtScaffold } from '../../ui/display/KtScaffold.tsx';
import { KtText } from '../../ui/display/KtText.tsx';
import { underOverlay } from '../../ui/feedback/request.ts';
import { CellGroup, SettingCell } from '../shared/SettingCell.tsx';

/** Tries out what the phone tells of its place. Most answers go to the log. */
export default function GPSPositionTestPage() {
  const view = useView();
  const series = useSeries();
  // Returns a tap handler, so nothing is asked while the page renders. The answer goes through a
  // template string, and the second argument of then takes a rejection of the question itself.
  const log = (name: string, ask: () => Promise<unknown>) => () =>
    void ask().then(
      (answer) => logger.debug(`${name}: ${answer}`),
      (e) => logger.error(`${name} e: `, e),
    );
  // The catch covers the whole wait, since the tap handler discards the promise and nobody else
  // would see it fail.
  const locate = async () => {
    try {
      const position = await underOverlay(view, KtLocationUtil.singleLocation);
      logger.debug(`position?.latitude: ${position.latitude}`);
      logger.debug(`position?.longitude: ${position.longitude}`);
    } catch (e) {
      logger.error('getCurrentPosition e: ', e);
    }
  };
  return (
    <KtScaffold appBar={<KtAppBar title="GPS定位" />}>
      <CellGroup>
        <SettingCell
          title="查询定位服务"
          onTap={log('isLocationServiceEnabled', KtLocationUtil.isLocationServiceEnabled)}
        />
        <SettingCell title="查询定位权限" onTap={log('checkPermission.name', KtLocationUtil.checkPermission)} />
        <SettingCell title="请求定位权限" onTap={log('requestPermission.name', KtLocationUtil.requestPermission)} />
        <SettingCell title="获取定位信息" onTap={() => void locate()} />
        <SettingCell
          title="获取定位信息（持续）"
          valueSlot={
            <KtText fontSize="small" color="#4caf50" maxLines={4} textAlign="right">
              {series.status}
            </KtText>
          }
          onTap={series.begin}
        />
        <SettingCell title="App设置" onTap={log('openAppSettings', KtLocationUtil.openAppSettings)} />
        <SettingCell title="定位设置" onTap={log('openLocationSettings', KtLocationUtil.openLocationSettings)} />
      </CellGroup>
    </KtScaffold>
  );
}

/** One position after the other, until the page is left or begins anew. */
function useSeries() {
  const [status, setStatus] = useState('未开始定位');
  // A ref, because a new stop function needs no render. It starts as a function that does nothing,
  // so that it can be called before any series has begun.
  const stop = useRef(() => {});
  // The ref is read when the page goes, not when the effect runs. Returning stop.current itself
  // would keep the first, empty function and leave the series running.
  useEffect(() => () => stop.current(), []);
  const begin = () => {
    // The old series has to end before its stop function is overwritten, or nothing could end it
    // any more. The status is set afterwards, so it replaces what an ending may have written.
    stop.current();
    setStatus('定位中...');
    stop.current = KtLocationUtil.seriesLocation({
      onPosition({ latitude, longitude }) {
        setStatus(`纬度: ${latitude}\n经度: ${longitude}`);
        logger.debug(`持续定位更新: ${latitude}, ${longitude}`);
      },
      onError({ message }) {
        setStatus(`定位错误: ${message}`);
        logger.error(`定位错误: ${message}`);
      },
      // What has ended it stays to be read.
      onEnd: () => setStatus((last) => (last.startsWith('定位错误') ? `${last}\n定位已结束` : '定位已结束')),
    });
  };
  return { status, begin };
}
