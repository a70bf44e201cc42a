package com.pemvo.app;

import android.Manifest;
import android.content.ActivityNotFoundException;
import android.content.ContentResolver;
import android.content.ContentValues;
import android.content.Intent;
import android.content.pm.PackageInfo;
import android.content.pm.PackageManager;
import android.graphics.Bitmap;
import android.graphics.BitmapFactory;
import android.net.Uri;
import android.os.Build;
import android.os.Environment;
import android.provider.MediaStore.Images.Media;
import android.provider.MediaStore.MediaColumns;
import android.util.Base64;
import com.getcapacitor.JSObject;
import com.getcapacitor.PermissionState;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.annotation.Permission;
import com.getcapacitor.annotation.PermissionCallback;
import com.tencent.mm.opensdk.modelmsg.SendMessageToWX;
import com.tencent.mm.opensdk.modelmsg.WXImageObject;
import com.tencent.mm.opensdk.modelmsg.WXMediaMessage;
import com.tencent.mm.opensdk.openapi.WXAPIFactory;
import java.io.ByteArrayOutputStream;
import java.io.File;
import java.io.FileNotFoundException;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.net.HttpURLConnection;
import java.net.URL;
import java.util.Arrays;
import java.util.HashSet;
import java.util.Iterator;
import java.util.concurrent.Executors;
import java.util.concurrent.ScheduledExecutorService;
import java.util.concurrent.TimeUnit;
import java.util.concurrent.atomic.AtomicBoolean;
import javax.net.ssl.HttpsURLConnection;

/** What the app asks of the phone and no other plugin does. */
@CapacitorPlugin(
    name = "pemvo_func_channel",
    permissions = @Permission(alias = "album", strings = Manifest.permission.WRITE_EXTERNAL_STORAGE)
)
public class HostPlugin extends Plugin {

    private static final int IDLE_TIMEOUT = 10_000;
    private static final int PROGRESS_INTERVAL = 100;
    private static final int MOST_REDIRECTIONS = 5;
    private static final int LEAST_SPACE = 1024 * 1024;
    private static final int PREVIEW_WIDTH = 120;

    /** The latest download counts; an earlier one ends by itself. */
    private volatile PluginCall download;

    @PluginMethod
    public void restartApp(PluginCall call) {
        Intent start = getContext().getPackageManager().getLaunchIntentForPackage(getContext().getPackageName());
        getContext().startActivity(Intent.makeRestartActivityTask(start.getComponent()));
        Runtime.getRuntime().exit(0);
    }

    @PluginMethod
    public void exitApp(PluginCall call) {
        call.resolve();
        getActivity().finishAndRemoveTask();
    }

    /** What the system calls itself. What its owner calls the phone is nobody's business. */
    @PluginMethod
    public void getBuild(PluginCall call) {
        JSObject build = new JSObject();
        call.resolve(build.put("display", Build.DISPLAY).put("product", Build.PRODUCT).put("brand", Build.BRAND));
    }

    /** How much of the keyboard doesn't lie over the app: the bar below the app, or all where the system makes room. */
    @PluginMethod
    public void getKeyboardMargin(PluginCall call) {
        float density = getContext().getResources().getDisplayMetrics().density;
        int bar = getActivity().getWindow().getDecorView().getPaddingBottom();
        int height = MainActivity.MAKES_ROOM ? Integer.MAX_VALUE : Math.round(bar / density);
        call.resolve(new JSObject().put("height", height));
    }

    // What changes something

    /** Ends what takes too long, also while its own thread waits for the server. */
    private static final ScheduledExecutorService CLOCK = Executors.newSingleThreadScheduledExecutor();

    /**
     * The bridge's own requests know no end: what the app has long called failed would still reach the server. Where no
     * answer has come in time, this one is over, and its line is closed.
     */
    @PluginMethod
    public void post(PluginCall call) {
        AtomicBoolean isOver = new AtomicBoolean();
        new Thread(() -> {
            try {
                HttpURLConnection line = (HttpURLConnection) new URL(call.getString("url")).openConnection();
                Runnable giveUp = () -> {
                    if (isOver.getAndSet(true)) return;
                    try {
                        line.disconnect();
                    } finally {
                        call.reject("No answer has come in time.");
                    }
                };
                CLOCK.schedule(giveUp, call.getInt("timeout"), TimeUnit.MILLISECONDS);
                JSObject reply = send(call, line, isOver);
                if (!isOver.getAndSet(true)) call.resolve(reply);
            } catch (IOException | RuntimeException e) {
                if (!isOver.getAndSet(true)) call.reject(e.getMessage(), e);
            }
        }).start();
    }

    private JSObject send(PluginCall call, HttpURLConnection line, AtomicBoolean isOver) throws IOException {
        byte[] body = Base64.decode(call.getString("data"), Base64.DEFAULT);
        line.setRequestMethod("POST");
        line.setDoOutput(true);
        line.setFixedLengthStreamingMode(body.length); // else the system sends it again where a line breaks off
        setHeaders(line, call.getObject("headers"));
        try {
            line.connect();
            if (isOver.get()) throw new IOException("The server was found too late.");
            try (OutputStream out = line.getOutputStream()) {
                out.write(body);
            }
            JSObject reply = new JSObject().put("status", line.getResponseCode());
            return reply.put("text", line.getResponseCode() / 100 == 2 ? read(line.getInputStream()) : "");
        } finally {
            line.disconnect();
        }
    }

    private static String read(InputStream in) throws IOException {
        ByteArrayOutputStream text = new ByteArrayOutputStream();
        byte[] part = new byte[16 * 1024];
        for (int length = in.read(part); length >= 0; length = in.read(part)) text.write(part, 0, length);
        return text.toString("UTF-8");
    }

    private static void setHeaders(HttpURLConnection line, JSObject headers) {
        for (Iterator<String> names = headers.keys(); names.hasNext(); ) {
            String name = names.next();
            line.setRequestProperty(name, headers.getString(name));
        }
    }

    // Pictures

    /** Since Android 10 everybody may add to it. */
    private boolean isAlbumOpen() {
        return Build.VERSION.SDK_INT >= Build.VERSION_CODES.Q || getPermissionState("album") == PermissionState.GRANTED;
    }

    @PluginMethod
    public void savePicture(PluginCall call) {
        if (isAlbumOpen()) savePictureIfAllowed(call);
        else requestPermissionForAlias("album", call, "savePictureIfAllowed");
    }

    @PermissionCallback
    private void savePictureIfAllowed(PluginCall call) {
        try {
            byte[] png = Base64.decode(call.getString("data"), Base64.DEFAULT);
            if (isAlbumOpen()) addToAlbum(call.getString("fileName"), png);
            call.resolve(new JSObject().put("saved", isAlbumOpen()));
        } catch (IOException | RuntimeException e) {
            call.reject(e.getMessage(), e);
        }
    }

    private void addToAlbum(String name, byte[] png) throws IOException {
        ContentValues values = new ContentValues();
        values.put(MediaColumns.DISPLAY_NAME, name);
        values.put(MediaColumns.MIME_TYPE, "image/png");
        if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.Q) {
            values.put(MediaColumns.RELATIVE_PATH, Environment.DIRECTORY_PICTURES + "/Pemvo");
        } else {
            File pictures = Environment.getExternalStoragePublicDirectory(Environment.DIRECTORY_PICTURES);
            File folder = new File(pictures, "Pemvo");
            folder.mkdirs();
            values.put(MediaColumns.DATA, new File(folder, name).getPath());
        }
        ContentResolver album = getContext().getContentResolver();
        Uri picture = album.insert(Media.EXTERNAL_CONTENT_URI, values);
        if (picture == null) throw new FileNotFoundException("The album takes no picture.");
        try (OutputStream out = album.openOutputStream(picture)) {
            out.write(png);
        } catch (IOException | RuntimeException e) {
            album.delete(picture, null, null); // or an empty frame stays in the album
            throw e;
        }
    }

    /** WeChat takes no preview above 32 KB, and those of its plugin are larger. */
    @PluginMethod
    public void sendPictureToWeChat(PluginCall call) {
        byte[] jpeg = Base64.decode(call.getString("data"), Base64.DEFAULT);
        Bitmap picture = BitmapFactory.decodeByteArray(jpeg, 0, jpeg.length);
        int previewHeight = (PREVIEW_WIDTH * picture.getHeight()) / picture.getWidth();
        WXMediaMessage message = new WXMediaMessage();
        message.mediaObject = new WXImageObject(picture);
        message.setThumbImage(Bitmap.createScaledBitmap(picture, PREVIEW_WIDTH, previewHeight, true));
        SendMessageToWX.Req request = new SendMessageToWX.Req();
        request.transaction = call.getCallbackId();
        request.message = message;
        request.scene = call.getInt("scene");
        boolean isSent = WXAPIFactory.createWXAPI(getContext(), call.getString("appId"), true).sendReq(request);
        if (isSent) call.resolve();
        else call.reject("WeChat doesn't take it.");
    }

    // Newer versions of the app

    /** Straight to the disk: a package is too large for the web view's memory. Nobody else can reach the file. */
    @PluginMethod
    public void downloadApk(PluginCall call) {
        download = call;
        new Thread(() -> {
            File folder = downloads();
            // One that was given up may still be busy with a file of the same name.
            File file = new File(folder, call.getCallbackId() + "-" + new File(call.getString("fileName")).getName());
            try {
                folder.mkdirs();
                for (File former : folder.listFiles()) former.delete();
                load(call, file);
                call.resolve(new JSObject().put("path", file.getPath()));
            } catch (IOException | RuntimeException e) {
                boolean isFull = folder.getUsableSpace() < LEAST_SPACE;
                file.delete();
                call.reject(e.getMessage(), isFull ? "diskFull" : null, e);
            }
        }).start();
    }

    private File downloads() {
        return new File(getContext().getCacheDir(), "download");
    }

    @PluginMethod
    public void cancelDownload(PluginCall call) {
        download = null;
        call.resolve();
    }

    private void load(PluginCall call, File file) throws IOException {
        HttpsURLConnection line = connect(call);
        try (InputStream in = line.getInputStream(); OutputStream out = new FileOutputStream(file)) {
            long total = line.getContentLengthLong();
            long received = 0;
            long told = 0;
            byte[] part = new byte[64 * 1024];
            for (int length = in.read(part); length >= 0; length = in.read(part)) {
                if (download != call) throw new IOException("The download was given up.");
                out.write(part, 0, length);
                received += length;
                if (System.currentTimeMillis() - told < PROGRESS_INTERVAL && received < total) continue;
                told = System.currentTimeMillis();
                notifyListeners("downloadProgress", new JSObject().put("received", received).put("total", total));
            }
            if (total >= 0 && received != total) throw new IOException("The download broke off.");
        } finally {
            line.disconnect();
        }
    }

    /** The headers tell who asks: they are for the named server alone, and not for one that it sends on to. */
    private HttpsURLConnection connect(PluginCall call) throws IOException {
        JSObject headers = call.getObject("headers", new JSObject());
        URL url = new URL(call.getString("url"));
        for (int i = 0; i < MOST_REDIRECTIONS; i++) {
            if (!"https".equals(url.getProtocol())) throw new IOException("Packages come over https only.");
            HttpsURLConnection line = (HttpsURLConnection) url.openConnection();
            line.setConnectTimeout(IDLE_TIMEOUT);
            line.setReadTimeout(IDLE_TIMEOUT);
            line.setInstanceFollowRedirects(false);
            line.setRequestProperty("Accept-Encoding", "identity"); // else the length stays unknown
            setHeaders(line, headers);
            int status = line.getResponseCode();
            if (status == HttpsURLConnection.HTTP_OK) return line;
            String next = line.getHeaderField("Location");
            line.disconnect();
            if (status / 100 != 3 || next == null) throw new IOException("The server answered with " + status + ".");
            url = new URL(url, next);
            headers = new JSObject();
        }
        throw new IOException("The server sends on and on.");
    }

    @PluginMethod
    public void installApk(PluginCall call) {
        File file = new File(downloads(), new File(call.getString("path")).getName());
        if (!isOfThisApp(file)) {
            call.reject("This is no package of this app.");
            return;
        }
        Uri uri = new Uri.Builder()
            .scheme(ContentResolver.SCHEME_CONTENT)
            .authority(getContext().getPackageName() + ".fileprovider")
            .path("cache/download/" + file.getName()) // as named in res/xml/file_paths.xml
            .build();
        Intent install = new Intent(Intent.ACTION_VIEW);
        install.setDataAndType(uri, "application/vnd.android.package-archive");
        install.addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION);
        try {
            getActivity().startActivity(install);
            call.resolve();
        } catch (ActivityNotFoundException e) {
            call.reject(e.getMessage(), e);
        }
    }

    /**
     * The same name alone is easily forged. Of all ways to ask for the signers, only the old one is answered for a file
     * by every version of the system.
     */
    @SuppressWarnings("deprecation")
    private boolean isOfThisApp(File file) {
        PackageManager packages = getContext().getPackageManager();
        PackageInfo other = packages.getPackageArchiveInfo(file.getPath(), PackageManager.GET_SIGNATURES);
        try {
            PackageInfo own = packages.getPackageInfo(getContext().getPackageName(), PackageManager.GET_SIGNATURES);
            return (
                other != null &&
                other.signatures != null &&
                own.packageName.equals(other.packageName) &&
                new HashSet<>(Arrays.asList(own.signatures)).equals(new HashSet<>(Arrays.asList(other.signatures)))
            );
        } catch (PackageManager.NameNotFoundException e) {
            return false;
        }
    }
}
